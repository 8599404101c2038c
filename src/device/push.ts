import { ability, type PushPayload } from './native'
import { getStorage, setStorage } from './storage'

export type { PushPayload }

interface PushMessage {
  title: string
  payload: PushPayload
}

/**
 * Push messages reach the app as events of the window. A native shell sends them (once the page has loaded), the
 * browser's own notices, or a test:
 * `dispatchEvent(new CustomEvent('push-click', { detail: { title, payload } }))`
 */
declare global {
  interface WindowEventMap {
    /** A message has arrived while the app runs. */
    'push-receive': CustomEvent<PushMessage>
    /** The user has tapped the notice of a message. */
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

/** A browser has no id from a push service, so the app makes one and stores it. */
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
    // Browsers on Android show only notices that a service worker sends.
  }
})

export const clearNotices = ability('clearNotices', () => {
  notices.forEach(notice => notice.close())
  notices.clear()
})
