import { shallowRef } from 'vue'
import { checkAppVersion } from '@/api/workbench'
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

/** An update that the user has postponed, as the phone remembers it. */
type UpdateReminder = AppUpdate & { shouldShow: true; timestamp: number }

const remindAfter = 8 * 60 * 60 * 1000

const { packageId, packageUrl, appStoreUrl, appGalleryUrl } = settings
/** The app market of each phone maker. */
const markets: [brand: RegExp, address: string][] = [
  [/apple|iphone/i, appStoreUrl],
  [/huawei|honor/i, `appmarket://details?id=${packageId}`],
  [/oppo/i, `oppomarket://details?packagename=${packageId}`],
  [/vivo/i, `vivomarket://details?id=${packageId}`],
  [/xiaomi|redmi/i, `mimarket://details?id=${packageId}`],
]

/** Looks for a newer version of the app, and takes the user to it. */
export function useAppUpdate() {
  const update = shallowRef<AppUpdate>()
  const { brand, appVersion } = systemInfo()
  const session = useSession()

  /** The newest version from the server. Without a reply: the postponed update, if its time has come. */
  async function checkUpdate(): Promise<void> {
    if (!session.mayUsePhone) return // the request would tell the phone's maker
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

  /** Opens the phone's app market, or the package itself if there is no market. */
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
