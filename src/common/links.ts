/** Addresses from records are opened only when they are ordinary web addresses. */
export const isWebAddress = (text: string | null | undefined): text is string =>
  /^https?:\/\/\S/i.test(text ?? '')
