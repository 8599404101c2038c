import { ability, type PushPayload } from './native'
import { getStorage, setStorage } from './storage'

export type { PushPayload }

interface PushMessage {
  title: string
  payload: PushPayload
}

/**
 * Push messages reach the app as events of the window, whoever delivers them: a native shell (once the page has
 * loaded), the browser's own notices, or a test:
 * `dispatchEvent(new CustomEvent('push-click', { detail: { title, payload } }))`
 */
declare global {
  interface WindowEventMap {
    /** Arrived while the app runs. */
    'push-receive': CustomEvent<PushMessage>
    /** The user tapped its notice. */
    'push-click': CustomEvent<PushMessage>
  }
}

type PushHandler = (payload: PushPayload, title: string) => void

export function onPushReceive(handler: PushHandler): void {
  window.addEventListener('push-receive', ({ detail }) => handler(detail.payload, detail.title))
}

export function onPushClick(handler: PushHandler): void {
  window.addEventListener('push-click', ({ detail }) => handler(detail.payload, detail.title))
}

/** No push service knows a browser, so it makes up an id once and keeps it. */
export const getClientId = ability('getClientId', async () => {
  const cid = getStorage<string>('cid') || Array.from(crypto.getRandomValues(new Uint32Array(4))).join('-')
  setStorage('cid', cid)
  return cid
})

const notices = new Set<Notification>()

export const showNotice = ability('showNotice', (payload, title) => {
  if (!('Notification' in window) || Notification.permission !== 'granted') return
  try {
    const notice = new Notification(title, { body: payload.content })
    notice.onclick = () => {
      window.focus()
      window.dispatchEvent(new CustomEvent('push-click', { detail: { title, payload } }))
    }
    notices.add(notice)
  } catch {
    // Browsers on Android show notices of installed workers only.
  }
})

export const clearNotices = ability('clearNotices', () => {
  notices.forEach(notice => notice.close())
  notices.clear()
})
