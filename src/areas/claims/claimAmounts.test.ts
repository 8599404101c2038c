/*
 * Checks claim totals, the payout after a loan, the rule for full payment and the text form of
 * amounts.
 */
import { expect, test } from 'vitest'
import { isPaid, payoutOf, plainAmount, totalOf, type InvoiceLine } from './claimAmounts'

test('lines add up to the cent', () => {
  // Numbers, text, a thousands comma and an empty amount are mixed; the empty one adds nothing.
  const lines = ['0.1', 0.2, '1,000.05', ''].map(invoiceAmount => ({ invoiceAmount }) as InvoiceLine)
  expect(totalOf(lines)).toBe(1000.35)
})

// A loan above the total, as in 300 with 500, gives 0 and not -200.
test.each([
  ['300.00', 50.1, 249.9],
  [300, 500, 0],
  [300, '', 300],
  ['', 20, 0],
])('of %s with a loan of %s repaid, %s is paid out', (totalInvoiceAmount, repayLoanAmount, payout) => {
  expect(payoutOf({ totalInvoiceAmount, repayLoanAmount })).toBe(payout)
})

// The first payments add up to exactly 5000.00, which is enough. Type 3 and people pass without
// payments.
test.each([
  ['单位', '0', '5000.00', [3000.33, '1500.56', 499.11], true],
  ['单位', '0', '1000.00', [600], false],
  ['单位', '0', 0.3, [0.1, 0.2], true],
  ['单位', '0', 100, [], false],
  ['单位', '3', 100, [], true],
  ['个人', '0', 100, [], true],
])('%s, type %s, %s asked, %j paid: %s', (receivingUnitType, type, requestedAmount, paid, enough) => {
  const payDetails = paid.map(payMoney => ({ payMoney }))
  expect(isPaid({ receivingUnitType, type, requestedAmount, payDetails })).toBe(enough)
})

test('amounts are sent as plain decimals, and a missing amount as an empty text', () => {
  expect([1234.5, '1,234.5', 0, '', undefined].map(plainAmount)).toEqual([
    '1234.50',
    '1234.50',
    '0.00',
    '',
    '',
  ])
})
