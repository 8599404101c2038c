import { open, parseAddress } from '@/host'

/** Opens what a message or a push notice points to: one approval task, or a screen. Returns the address opened. */
export function openTarget(link: string): string {
  const { path, params } = parseAddress(link)
  let address = `/${path}`
  if (link.includes('message/parse')) {
    const { businessType, flowType, relationCode = '' } = params
    address = `/pages/message/parse?flowType=${encodeURIComponent(businessType || flowType || '')}&relationCode=${encodeURIComponent(relationCode)}`
  } else if (link.includes('?')) {
    address += link.slice(link.indexOf('?'))
  }
  void open(address)
  return address
}
