import { expect, test } from 'vitest'
import { isWebAddress } from './links'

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
