/*
 * Checks that the server's differing replies are read into one form, that a copy's lines are
 * written without ids, and how an unused state is labelled.
 */
import { expect, test } from 'vitest'
import { tagOf } from '@/documents/kind'
import { invoicing, readInvoicing } from './invoicing'

/**
 * Uses `unitPrice` and `taxRate`, the second names for price and rate.
 */
const line = { goodsName: '运维服务', quantity: 3, unitPrice: 2.5, taxRate: 6 }

test.each([
  ['`invoice`', { remark: '旧', invoice: { reason: '开票', remark: '' }, invoiceDetail: [line] }],
  ['the reply itself', { reason: '开票', remark: '旧', detailList: [line] }],
])('the fields of an application are read from %s', (_, reply) => {
  // In the first case the empty remark in `invoice` must not hide the '旧' beside it.
  const { reason, remark, detailList } = readInvoicing(reply)
  expect([reason, remark, detailList[0]]).toEqual([
    '开票',
    '旧',
    expect.objectContaining({ quantity: 3, price: 2.5, rate: 6 }),
  ])
})

// `detailList` has a line here, yet the empty `invoiceDetail` comes first and wins.
test('the first list of lines counts even if it is empty, and a number 0 is read as empty, but not a rate', () => {
  expect(readInvoicing({ invoiceDetail: [], detailList: [line] }).detailList).toEqual([])
  expect(readInvoicing({ detail: [{ quantity: 0, price: 0, rate: 0 }] }).detailList).toEqual([
    { quantity: '', price: '', rate: 0 },
  ])
})

test('a copy sends the fields of its lines without their ids', async () => {
  const copied = readInvoicing({ invoiceDetail: [{ ...line, id: 7, invoiceId: 3, remark: '三季度' }] })
  const { detailList } = (await invoicing.write!(copied, { draft: true })) as { detailList: object[] }
  expect(detailList[0]).toMatchObject({
    goodsName: '运维服务',
    price: 2.5,
    rate: 6,
    remark: '三季度',
    unit: '',
  })
  // Eleven texts and three numbers; `id` and `invoiceId` are gone.
  expect(Object.keys(detailList[0]!)).toHaveLength(14)
})

test('a state that applications don’t have isn’t taken for a withdrawal', () => {
  expect(tagOf(invoicing, { auditStatus: 4 }).label).toBe('未知')
})
