import { getStorage, setStorage } from '@/device/storage'
import { leaveTo } from '@/host'

/** The tab that the drivers' home shows; other screens lead to one through the device. */
const key = 'driverTabIndex'
export const keptTab = () => Number(getStorage(key)) || 0
export const keepTab = (tab: number) => setStorage(key, tab)

/** Back to the home, on its loads or its waybills. */
export function toHome(part: 'loads' | 'waybills'): Promise<void> {
  keepTab(part === 'loads' ? 0 : 1)
  return leaveTo('/pages/driver/index')
}
