/*
 * Tests the form checks with texts to accept and to refuse, and the extraction of numbers and
 * plates from pasted text.
 */
import { expect, test } from 'vitest'
import { checkCardId, checkIdCard, checkPhone, mobileIn, plateIn } from './checks'

test.each([
  [checkPhone, [' 13800000001 ', '19912345678'], ['138000000012', '12800000001', '1380000000', '']],
  [checkIdCard, ['110101900101123', '11010119900101123x', '110101199001011234'], ['1101011990010112', '']],
  [
    checkCardId,
    ['京A12345', '粤ZF023港', '沪AD12345', '沪A12345F', 'AB12345'],
    ['京AI2345', '京a12345', '京A1234', '沪A123456', ' 京A12345', ''],
  ],
])('%o', (check, good, bad) => {
  // Comparing the wrongly judged texts with an empty list makes a failure show which ones they
  // are.
  expect(good.filter(text => !check(text))).toEqual([])
  expect(bad.filter(check)).toEqual([])
})

// The last text has 12 digits but no 86 in front, so it is just cut to 11.
test.each(['13812345678', '+86 138 1234 5678', '0086-138-1234-5678', '138 1234 56789'])(
  'a number in %s',
  text => {
    expect(mobileIn(text)).toBe('13812345678')
  },
)

test.each(['苏B·D12345', ' 苏B D12345', '苏BＤ12345'])('the plate in %s', text => {
  expect(plateIn(text)).toBe('苏BD12345')
})
