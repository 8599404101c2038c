/** What is asked of a form: the condition that must hold, and the sentence that the user reads when it doesn't. */
export type Check = [holds: unknown, sentence: string]

/** An 11-digit mobile number. */
export const checkPhone = (text: string) => /^1[3-9]\d{9}$/.test(text.trim())

/** The digits of a mobile number in what was typed or pasted, without the country's own. */
export function mobileIn(text: string): string {
  const digits = text.replace(/\D/g, '')
  return (digits.length > 11 ? digits.replace(/^(00)?86/, '') : digits).slice(0, 11)
}

/** The form of a resident identity-card number, old or new. */
export const checkIdCard = (text: string) => /^(\d{15}|\d{17}[\dXx])$/.test(text.trim())

// A province or a letter, a letter, then five places (no I, no O), or six for new-energy vehicles.
const plate =
  /^[京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼使领A-Z][A-Z]([A-HJ-NP-Z\d]{4}[A-HJ-NP-Z\d挂学警港澳]|\d{5}[DF]|[DF][A-HJ-NP-Z\d]\d{4})$/

/** A vehicle plate. */
export const checkCardId = (text: string) => plate.test(text)
