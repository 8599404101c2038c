/*
 * Plays taps on a fake clock, each through a newly made debounce, so that only the shared guard
 * can link them.
 */
import { expect, test, vi } from 'vitest'
import { debounce } from './guard'

test('a tap during the wait does nothing and restarts the wait, on any button', () => {
  vi.useFakeTimers()
  const ran: string[] = []
  // The tap at 300 moves the end of the wait from 500 to 800, so 700 is still blocked. That one
  // moves it to 1200, and 1300 runs.
  const taps: [at: number, button: string][] = [
    [0, 'save'],
    [300, 'save'],
    [700, 'send'],
    [1300, 'send'],
  ]
  for (const [at, button] of taps) {
    setTimeout(() => debounce((name: string) => ran.push(`${name} ${at}`))(button), at)
  }
  vi.advanceTimersByTime(3000)
  vi.useRealTimers()
  expect(ran).toEqual(['save 0', 'send 1300'])
})
