import { serverRoot } from './request'

/** Addresses from records are opened only when they are ordinary web addresses. */
export const isWebAddress = (text: string | null | undefined): text is string =>
  /^https?:\/\/\S/i.test(text ?? '')

/** The whole web address that a record's text means, if it means one: our server's may be short. */
export function webAddress(url: string | null | undefined): string | undefined {
  try {
    const { protocol, href } = new URL(url || 'no:', serverRoot)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return undefined
  }
}
