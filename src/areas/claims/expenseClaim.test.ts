/*
 * Checks that reading a stored claim and writing it as a draft keeps the condolence's receiver and
 * the money without an invoice.
 */
import { expect, test } from 'vitest'
import { expenseClaim } from './expenseClaim'

test('a claim that was filed elsewhere keeps what the form has no field for', async () => {
  const stored = {
    type: '3',
    details: [{ expenseCategory: '住院慰问', invoiceAmount: '500.00', condolenceTargetName: '马志远' }],
    notInvoiceMoney: '20.00',
  }
  const sent = await expenseClaim.write!(await expenseClaim.read!(stored), { draft: true })
  expect(sent).toMatchObject(stored)
})
