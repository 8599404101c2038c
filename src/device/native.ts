/**
 * The functions that a native shell can offer in place of the browser's. Before the app's script runs, the shell sets
 * `window.nativeDevice` to an object with some of them; the browser does the rest. Tests imitate other phones in the
 * same way. Screens import the functions from the modules beside this one, and needn't know who does the work.
 */
export interface NativeDevice {
  systemInfo(): SystemInfo
  quitApp(): void
  /** Opens the app's page in the phone's settings. Answers false if there is none. */
  openSettings(): boolean
  /** Turns the screen. Answers false if it can't be turned, and the layout has to turn instead. */
  lockOrientation(orientation: 'landscape' | 'portrait'): Promise<boolean>

  /** Lets the user choose files. Answers an empty list if the user cancels. */
  chooseFiles(options?: FileChoice): Promise<File[]>
  /**
   * Opens a document, a web page or an app market outside the app. Answers false if the phone can't open the address.
   * `fileName` tells a document, which may have the name "", from a page.
   */
  openAddress(address: string, fileName?: string): Promise<boolean>

  /** The phone's position in the datum of Chinese maps. Undefined if the phone can't tell it in time. */
  position(): Promise<Position | 'forbidden' | undefined>
  /** Shows the way to a place in the phone's map app. */
  navigateTo(place: Position): void

  callPermission(): Promise<boolean>
  dial(phoneNumber: string): void

  cameraPermission(): Promise<CameraPermission>
  /** Scans a bar code or QR code, and answers its text; undefined if the user closes the scanner. */
  scan(): Promise<string | undefined>

  setBadge(count: number): void
  /** The id of this phone for the push service. */
  getClientId(): Promise<string>
  showNotice(payload: PushPayload, title: string): void
  clearNotices(): void

  /** Whether the carrier can tell this phone's number. */
  prepareOneTap(): Promise<boolean>
  /** The phone's own number, which the user has confirmed; undefined if the user closes the carrier's sheet. */
  oneTapLogin(): Promise<string | undefined>
}

export interface Position {
  longitude: number
  latitude: number
}

export interface SystemInfo {
  platform: 'android' | 'ios' | 'browser'
  /** The phone's maker; empty when unknown. */
  brand: string
  appVersion: string
}

export interface FileChoice {
  /** Media types or file endings, joined by commas. */
  accept?: string
  /** The largest number of files, by default 1. A browser can't limit it: above 1 the user may choose any number. */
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

/** The function of this name from the native shell, or the browser's if the shell has none. */
export function ability<Name extends keyof NativeDevice>(
  name: Name,
  inBrowser: NativeDevice[Name],
): NativeDevice[Name] {
  return window.nativeDevice?.[name] ?? inBrowser
}
