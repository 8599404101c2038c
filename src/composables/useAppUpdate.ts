import { shallowRef } from 'vue'
import { checkAppVersion } from '@/api/common'
import { settings } from '@/common/settings'
import { isNewer } from '@/common/version'
import { openAddress } from '@/device/openAddress'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { systemInfo } from '@/device/system'
import { showToast } from '@/host'
import { useSession } from '@/store/session'

export interface AppUpdate {
  version: string
  /** What is new, as HTML. */
  info: string
}

/** What the device remembers of an update that the user has put off. */
type UpdateReminder = AppUpdate & { shouldShow: true; timestamp: number }

const remindAfter = 8 * 60 * 60 * 1000

const { packageId, packageUrl, appStoreUrl, appGalleryUrl } = settings
/** Each maker's phones have a market of their own. */
const markets: [brand: RegExp, address: string][] = [
  [/apple|iphone/i, appStoreUrl],
  [/huawei|honor/i, `appmarket://details?id=${packageId}`],
  [/oppo/i, `oppomarket://details?packagename=${packageId}`],
  [/vivo/i, `vivomarket://details?id=${packageId}`],
  [/xiaomi|redmi/i, `mimarket://details?id=${packageId}`],
]

/** Finds out whether a newer version of the app waits, and takes the user to it. */
export function useAppUpdate() {
  const update = shallowRef<AppUpdate>()
  const { brand, appVersion } = systemInfo()
  const session = useSession()

  /** The server's newest version; without its answer, what was put off long enough ago. */
  async function checkUpdate(): Promise<void> {
    if (!session.mayUsePhone) return // it would tell the phone's maker
    const reply = await checkAppVersion(brand || 'huawei').catch(() => undefined)
    const offer = reply
      ? { version: String(reply.data?.versionCode ?? ''), info: reply.data?.content ?? '' }
      : postponed()
    if (offer && isNewer(offer.version, appVersion)) update.value = offer
  }

  function postponed(): AppUpdate | undefined {
    const reminder = getStorage<UpdateReminder>('updateInfo')
    if (reminder && reminder.shouldShow && Date.now() - reminder.timestamp >= remindAfter) return reminder
  }

  function postpone(): void {
    if (!update.value) return
    setStorage('updateInfo', { shouldShow: true, ...update.value, timestamp: Date.now() })
    update.value = undefined
  }

  /** To the phone's own market; where that can't be opened, to the package itself. */
  async function install(): Promise<void> {
    removeStorage('updateInfo')
    const market = markets.find(([maker]) => maker.test(brand))?.[1]
    const download = packageUrl && `${packageUrl}?version=${update.value?.version ?? ''}`
    const gallery = /huawei/i.test(brand) ? appGalleryUrl : ''
    const addresses = [market, download, gallery].filter(address => !!address)
    for (const address of addresses) if (await openAddress(address)) return
    showToast(addresses.length ? '无法打开应用市场，请手动更新' : '下载地址错误')
  }

  return { update, checkUpdate, postpone, install }
}
