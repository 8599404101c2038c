/*
 * Reads the camera permission, and scans a code with the camera. `scan` starts the camera, shows
 * its picture in a full-screen dialog and tries one frame after another until a code is found or
 * the dialog closes.
 */
import { ability, type CameraPermission } from './native'

interface BarcodeDetector {
  detect(source: HTMLVideoElement): Promise<{ rawValue: string }[]>
}
declare global {
  interface Window {
    BarcodeDetector?: new () => BarcodeDetector
  }
}

export const cameraPermission = ability('cameraPermission', async () => {
  // The browser's `prompt` means that the user hasn't been asked for good yet, hence undecided.
  const states = { granted: 'granted', denied: 'denied', prompt: 'undecided' } as const
  return navigator.permissions.query({ name: 'camera' }).then(
    ({ state }): CameraPermission => states[state],
    () => 'undecided', // some browsers tell the permission only when the camera is used
  )
})

export const scan = ability('scan', async () => {
  // In a browser that can't read codes the user types the code's text.
  if (!window.BarcodeDetector || !navigator.mediaDevices) return prompt('请输入码的内容') ?? undefined
  const detector = new window.BarcodeDetector()
  // Comes before the dialog is built: if the user refuses the camera, this rejects with nothing to
  // clear away.
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })

  const scanner = document.createElement('dialog') // the phone's back key closes it
  scanner.innerHTML = `
    <video playsinline muted style="width: 100%; height: 100%; object-fit: cover"></video>
    <button type="button" style="position: absolute; left: 16px; top: 16px; padding: 8px 16px">关闭</button>`
  scanner.style.cssText =
    'width: 100vw; height: 100vh; max-width: none; max-height: none; padding: 0; border: 0; background: #000'
  scanner.querySelector('button')!.onclick = () => scanner.close()
  document.body.append(scanner)
  scanner.showModal()

  try {
    const video = scanner.querySelector('video')!
    video.srcObject = stream
    await video.play()
    // Closing the dialog ends the loop at its next check, and `scan` then answers undefined.
    while (scanner.open) {
      const [code] = await detector.detect(video)
      if (code) return code.rawValue
      await new Promise(resolve => setTimeout(resolve, 100))
    }
  } finally {
    // Runs after a found code, a closed dialog and an error alike; otherwise the camera would stay
    // on.
    stream.getTracks().forEach(track => track.stop())
    scanner.remove()
  }
})
