/*
 * Checks which texts count as web addresses, and which root address follows from a setting for the
 * server.
 */
import { expect, test } from 'vitest'
import { isWebAddress } from './links'
import { rootAt } from './request'

test.each([
  ['https://example.com/a?b=1', true],
  ['HTTP://example.com', true],
  ['javascript:alert("http://example.com")', false],
  [' javascript:alert(1)', false],
  ['data:text/html,http://', false],
  ['pages/apply/list?from=http://example.com', false],
  ['https://', false],
  ['', false],
  [undefined, false],
])('%s is a web address: %s', (text, expected) => {
  expect(isWebAddress(text)).toBe(expected)
})

// A missing or empty setting and a lone slash give the same root. A path or another host is kept
// before trans-api/, with one slash between.
test.each([
  [undefined, 'http://localhost:3000/trans-api/'],
  ['', 'http://localhost:3000/trans-api/'],
  ['/', 'http://localhost:3000/trans-api/'],
  ['/company/', 'http://localhost:3000/company/trans-api/'],
  ['https://server.example.com:8443', 'https://server.example.com:8443/trans-api/'],
])('the server’s address %j means %s', (setting, root) => expect(rootAt(setting)).toBe(root))
