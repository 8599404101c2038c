/**
 * What a native shell can do in place of the browser. It sets `window.nativeDevice` to an object with some of
 * these functions before the app's script runs; whatever it leaves out, the browser does. Tests play another
 * phone in the same way. Screens notice nothing: they import plain functions from the modules beside this one.
 */
export interface NativeDevice {
  systemInfo(): SystemInfo
  quitApp(): void
  /** The app's page in the phone's settings; false where there is none to open. */
  openSettings(): boolean
  /** False where the screen can't be turned, so that the layout has to turn instead. */
  lockOrientation(orientation: 'landscape' | 'portrait'): Promise<boolean>

  /** Files that the user chose; none when they cancelled. */
  chooseFiles(wanted?: WantedFiles): Promise<File[]>
  /**
   * Opens a document, a web address or an app market outside the app; false when nothing here can open it.
   * Beside the address of a document comes its name, or "" without one; a page has none.
   */
  openAddress(address: string, fileName?: string): Promise<boolean>

  /** Where the phone is, in the datum of Chinese maps; undefined when it can't tell, or not yet. */
  position(): Promise<Position | 'forbidden' | undefined>
  /** Shows the way to a place in the phone's own map. */
  navigateTo(place: Position): void

  callPermission(): Promise<boolean>
  dial(phoneNumber: string): void

  cameraPermission(): Promise<CameraPermission>
  /** The text of a bar code or QR code; undefined when the user closed the scanner. */
  scan(): Promise<string | undefined>

  setBadge(count: number): void
  /** Names this device to the push service. */
  getClientId(): Promise<string>
  showNotice(payload: PushPayload, title: string): void
  clearNotices(): void

  /** Whether the carrier can tell this phone's number. */
  prepareOneTap(): Promise<boolean>
  /** The phone's own number, confirmed by the user; undefined when they closed the carrier's sheet. */
  oneTapLogin(): Promise<string | undefined>
}

export interface Position {
  longitude: number
  latitude: number
}

export interface SystemInfo {
  platform: 'android' | 'ios' | 'browser'
  /** As the phone reports it; empty when unknown. */
  brand: string
  appVersion: string
}

export interface WantedFiles {
  /** Media types or file endings, joined by commas. */
  accept?: string
  /** The most files that the caller can take, 1 by default. A browser only tells one from several. */
  count?: number
  /** Take a photo instead of choosing a file. */
  camera?: boolean
}

export type CameraPermission = 'granted' | 'denied' | 'undecided'

export interface PushPayload {
  content: string
  /** The message that a tap marks as read. */
  recordId: string | number
  /** The screen or approval task that a tap opens. */
  jumpPages?: string
}

declare global {
  interface Window {
    nativeDevice?: Partial<NativeDevice>
  }
}

/** The shell's way of doing something if it has one, else the browser's. */
export function ability<Name extends keyof NativeDevice>(
  name: Name,
  inBrowser: NativeDevice[Name],
): NativeDevice[Name] {
  return window.nativeDevice?.[name] ?? inBrowser
}
