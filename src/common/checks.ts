/** A check of a form: a condition that must hold, and the sentence that the user reads if it doesn't. */
export type Check = [holds: unknown, sentence: string]
/** The sentence of the first check that fails. */
export const failingIn = (checks: Check[] = []) => checks.find(([holds]) => !holds)?.[1]

/** An 11-digit mobile number. */
export const checkPhone = (text: string) => /^1[3-9]\d{9}$/.test(text.trim())

/** The mobile number in a typed or pasted text, without the country's prefix. */
export function mobileIn(text: string): string {
  const digits = text.normalize('NFKC').replace(/\D/g, '')
  return (digits.length > 11 ? digits.replace(/^(00)?86/, '') : digits).slice(0, 11)
}

/** The identity-card number in a typed or pasted text. */
export const idCardIn = (text: string) => text.normalize('NFKC').replace(/\s/g, '')

/** The form of a resident identity-card number, old or new. */
export const checkIdCard = (text: string) => /^(\d{15}|\d{17}[\dXx])$/.test(text.trim())

// A province or a letter, one more letter, then five letters or digits (no I, no O), or six for new-energy vehicles.
const plate =
  /^[京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼使领A-Z][A-Z]([A-HJ-NP-Z\d]{4}[A-HJ-NP-Z\d挂学警港澳]|\d{5}[DF]|[DF][A-HJ-NP-Z\d]\d{4})$/

/** The plate in a typed or pasted text, which may have a dot or blanks as plates do: 苏B·D12345. */
export const plateIn = (text: string) => text.normalize('NFKC').replace(/[^\p{L}\d]/gu, '')

/** A vehicle plate. */
export const checkCardId = (text: string) => plate.test(text)
