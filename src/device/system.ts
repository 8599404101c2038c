import { version } from '../../package.json'
import { ability } from './native'

const { userAgent } = navigator
const isApple = /iphone|ipad/i.test(userAgent)

export const systemInfo = ability('systemInfo', () => ({
  platform: isApple ? 'ios' : /android/i.test(userAgent) ? 'android' : 'browser',
  // Only a phone maker's own browser tells the maker.
  brand: isApple ? 'apple' : (/huawei|honor|xiaomi|redmi|oppo|vivo/i.exec(userAgent)?.[0] ?? ''),
  appVersion: version,
}))

export const openSettings = ability('openSettings', () => false)

export const lockOrientation = ability('lockOrientation', async orientation => {
  // Not every browser has `lock`, and some refuse it.
  const screenOrientation = screen.orientation as { lock?(orientation: string): Promise<void> } | undefined
  if (!screenOrientation?.lock) return false
  return screenOrientation.lock(orientation).then(
    () => true,
    () => false,
  )
})

/** Closes the window. A browser allows that only if a script opened it; otherwise the page shows 已退出. */
export const quitApp = ability('quitApp', () => {
  window.close()
  document.open() // also removes every listener of the app
  document.write(`<meta name="viewport" content="width=device-width">
    <p style="margin-top: 40vh; text-align: center; font: 16px sans-serif">已退出</p>`)
  document.close()
})
