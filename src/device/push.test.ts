/*
 * Follows one message through the window's events: `push-receive` makes a notice, a tap on it
 * sends `push-click`, and `clearNotices` closes it.
 */
import { expect, test, vi } from 'vitest'
import { clearNotices, onPushClick, onPushReceive, showNotice } from './push'

test('a message becomes a notice, and tapping the notice reaches the app', () => {
  const shown: { onclick?: () => void; close: () => void }[] = []
  class Notice {
    static permission = 'granted'
    close = vi.fn()
    constructor() {
      shown.push(this)
    }
  }
  // `showNotice` looks up `Notification` at each call, so the stub works although the module has
  // loaded already.
  vi.stubGlobal('Notification', Notice)
  vi.spyOn(window, 'focus').mockImplementation(() => {})
  const clicked = vi.fn()
  onPushReceive(showNotice)
  onPushClick(clicked)

  const payload = { content: '林晓的请假待您审批', recordId: 7, jumpPages: 'pages/askforleave/askforleave' }
  window.dispatchEvent(new CustomEvent('push-receive', { detail: { title: '待办', payload } }))
  // Showing a notice alone must not count as a tap.
  expect(clicked).not.toHaveBeenCalled()

  shown[0]!.onclick?.()
  expect(clicked).toHaveBeenCalledWith(payload, '待办')
  clearNotices()
  expect(shown[0]!.close).toHaveBeenCalled()
})
