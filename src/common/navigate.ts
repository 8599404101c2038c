import { open } from '@/host'
import { isWebAddress } from './links'

/** Shows a web page inside the app. */
export const webTo = (address: string, title = '') => open('/pages/webview/index', { src: address, title })

/** Opens a link that may be a web address or a screen. */
export function checkNavTo(link: string): void {
  if (isWebAddress(link)) void webTo(link)
  else if (link) void open(link)
}
