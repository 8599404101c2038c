import { open } from '@/host'
import { isWebAddress } from './links'
import { settings } from './settings'

/** Shows a web page inside the app. */
export const webTo = (address: string, title = '') => open('/pages/webview/index', { src: address, title })

/** Opens a link that may be a web address or a screen. */
export function checkNavTo(link: string): void {
  if (isWebAddress(link)) void webTo(link)
  else if (link) void open(link)
}

/** 1 is the user agreement, 2 the privacy policy: the company's own page if it has one, else the app's text. */
export function openAgreement(type: 1 | 2): void {
  const address = type === 1 ? settings.userAgreementPageUrl : settings.privacyPolicyPageUrl
  if (address) void webTo(address)
  else void open('/pages/agreement/agreement', { type })
}
