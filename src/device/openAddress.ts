import { ability } from './native'

export const openAddress = ability('openAddress', async (address, fileName) => {
  const link = document.createElement('a')
  link.href = address
  if (!address || !['http:', 'https:', 'blob:'].includes(link.protocol)) return false
  link.target = '_blank'
  link.rel = 'noopener'
  // A file from the app's own address is downloaded, so that it can't run as a page of the app.
  if (fileName !== undefined) link.download = fileName
  link.click()
  return true
})
