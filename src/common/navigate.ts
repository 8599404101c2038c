import { open } from '@/host'
import { settings } from './settings'

/** Shows a web page inside the app. */
export const webTo = (address: string, title = '') => open('/pages/webview/index', { src: address, title })

/** 1 is the user agreement, 2 the privacy policy: the company's own page if it has one, else the app's text. */
export function openAgreement(type: 1 | 2): void {
  const address = type === 1 ? settings.userAgreementPageUrl : settings.privacyPolicyPageUrl
  if (address) void webTo(address)
  else void open('/pages/agreement/agreement', { type })
}
