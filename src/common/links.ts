import { serverRoot } from './request'

/** Whether a text from a record is an ordinary web address. Nothing else may be opened. */
export const isWebAddress = (text: string | null | undefined): text is string =>
  /^https?:\/\/\S/i.test(text ?? '')

/** The full web address for a text from a record, if it is one. Addresses at the company's server may be short. */
export function webAddress(url: string | null | undefined): string | undefined {
  try {
    const { protocol, href } = new URL(url || 'no:', serverRoot)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return undefined
  }
}
