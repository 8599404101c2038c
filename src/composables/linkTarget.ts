import { formatAddress, parseAddress } from '@/host'

/** The address that a message or a push notice points to: one approval task, or a screen. */
export function linkTarget(link: string): string {
  const { path, params } = parseAddress(link)
  if (link.includes('message/parse')) {
    const { businessType, flowType = '', relationCode = '' } = params
    return formatAddress('/pages/message/parse', { flowType: businessType || flowType, relationCode })
  }
  return formatAddress(`/${path}`, params)
}
