/*
 * Checks which addresses the browser's `openAddress` opens, by its answer and by the clicks on its
 * link.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { openAddress } from './openAddress'

afterEach(() => vi.restoreAllMocks())

// The URL parser drops the leading space and the line break, so the split `javascript:` still
// shows as that protocol.
test.each([
  ['https://files.example.com/a.pdf', true],
  ['/files/a.pdf', true],
  ['', false],
  ['javascript:alert(1)', false],
  [' java\nscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['mimarket://details?id=app', false],
])('%j opens: %s', async (address, opens) => {
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  expect(await openAddress(address)).toBe(opens)
  expect(click).toHaveBeenCalledTimes(opens ? 1 : 0)
})
