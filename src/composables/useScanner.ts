import { cameraPermission, scan } from '@/device/scan'
import { openSettings } from '@/device/system'
import { showToast, useScreen } from '@/host'

/** Reads a bar code or QR code. Without one the user is told, and it answers undefined. */
export function useScanner() {
  const screen = useScreen()

  return async function scanCode(): Promise<string | undefined> {
    if ((await cameraPermission()) === 'denied') {
      const question = {
        title: '需要相机权限',
        message: '扫码功能需要访问相机，请在设置中开启权限',
        confirmText: '去设置',
      }
      if (await screen.confirm(question)) openSettings()
      return
    }
    try {
      const text = await scan()
      if (text === undefined) return
      if (!text.trim()) showToast('扫码结果为空')
      return text.trim() || undefined
    } catch {
      showToast('扫码失败')
    }
  }
}
