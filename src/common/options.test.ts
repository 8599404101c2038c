import { expect, test } from 'vitest'
import { isSame } from './options'

test.each([
  [7, '7', true],
  ['02', 2, false],
  ['9007199254740993', '9007199254740992', false],
  [0, '0', true],
  ['', '', false],
  [undefined, undefined, false],
  [null, 'null', false],
])('%j and %j are the same id: %s', (first, second, expected) => expect(isSame(first, second)).toBe(expected))
