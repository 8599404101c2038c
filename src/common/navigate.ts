import { open } from '@/host'
import { settings } from './settings'

/** Shows a web page inside the app. */
export const webTo = (address: string, title = '') => open('/pages/webview/index', { src: address, title })

/** Opens the user agreement (1) or the privacy policy (2): the company's own page, or the app's text without one. */
export function openAgreement(type: 1 | 2): void {
  const address = type === 1 ? settings.userAgreementPageUrl : settings.privacyPolicyPageUrl
  if (address) void webTo(address)
  else void open('/pages/agreement/agreement', { type })
}
