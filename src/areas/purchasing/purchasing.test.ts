/*
 * Checks the rules of purchasing on plain data, without a server or a screen: choosing goods,
 * adding up prices, grouping messages, who answers bidders, and what a requisition sends. The
 * fixtures are partial objects cast to the full types, so a function that starts to read another
 * field may need it added here. The host is mocked because some of the imported modules use it.
 */
import { expect, test, vi } from 'vitest'
import { exchangesOf, type Question } from './clarifications'
import { contentOf } from './contracts'
import { checkReplaceName, update, toggle, type Goods } from './goods'
import { write, type Requisition } from './requisition'
import { answersBidders } from './requisitionDetail'
import { lineTotal } from './tender'

// `requisitionDetail` calls `late` while it is being imported, so without this function the file
// would fail before its first test.
vi.mock('@/host', () => ({ late: () => ({}), open: vi.fn(), showToast: vi.fn() }))

const goods = (productCode: string, fields: object = {}) => ({ productCode, ...fields }) as Goods

test('a tap in the catalogue changes only the line of the tapped goods', () => {
  const chosen = [goods('A', { amount: 3 }), goods('B', { amount: 4 })]
  expect(toggle(chosen, goods('C')).map(({ productCode }) => productCode)).toEqual(['A', 'B', 'C'])
  expect(toggle(chosen, goods('B'))).toEqual([chosen[0]])
  // An empty code identifies nothing: these two differ only by id, and a tap on one must leave the
  // other.
  const [uncoded, another] = [goods('', { id: 1 }), goods('', { id: 2 })]
  expect(toggle([uncoded, another], uncoded)).toEqual([another])
  expect(update(chosen, goods('B', { unit: '吨', amount: '' }))[1]).toEqual(
    goods('B', { unit: '吨', amount: 4 }),
  )
})

// In the first case 10 and the text '1.5' make 11.5, times 2 is 23.00; `totalPrice` stays out. One
// price that is no number turns the whole total into 0.00, not 20.00.
test.each([
  [
    'several prices are added, but not a total',
    { amount: 2, price: 10, unitPrice: '1.5', totalPrice: 99 },
    '23.00',
  ],
  ['groups of three digits', { amount: 1000, price: 1234.5 }, '1,234,500.00'],
  ['no amount', { price: 5 }, '0.00'],
  ['a price that is no number', { amount: 2, price: 10, otherPrice: '面议' }, '0.00'],
  ['a field with another spelling isn’t a price', { amount: 2, price: 10, PRICE: 7 }, '20.00'],
])('the total of an awarded line: %s', (_, line, total) => {
  expect(lineTotal(goods('A', line))).toBe(total)
})

test('messages are grouped by bidder, with the id of a last question without an answer', () => {
  const ask = (id: number, supplierId: number, fields: Partial<Question>) =>
    ({ id, supplierId, supplierName: `江苏蓝川${supplierId}`, createTime: '09:00', ...fields }) as Question
  // Bidder 7's messages come together although bidder 8's stands between them. Question 3 has no
  // answer, so its id becomes `openId`.
  const exchanges = exchangesOf([
    ask(1, 7, { question: '交期？', replyTime: '10:00', answer: '两周' }),
    ask(2, 8, { replyTime: '10:05', answer: '图纸已更新' }),
    ask(3, 7, { question: '付款？' }),
  ])
  expect(
    exchanges.map(({ name, openId, messages }) => [name, openId, messages.map(({ text }) => text)]),
  ).toEqual([
    ['江苏蓝川', 3, ['交期？', '两周', '付款？']],
    ['江苏蓝川', undefined, ['图纸已更新']],
  ])
})

// The user is 15. Staff ids are compared whole, so '115,151' doesn't match although it contains
// the digits.
test.each([
  [15, '', true],
  [1, '', false],
  [undefined, '7,15', true],
  [undefined, '115,151', false],
])('the manager %s and the staff %s of a project answer its bidders', (managerName, staffNames, may) => {
  expect(answersBidders({ managerName, staffNames } as Requisition, 15)).toBe(may)
})

test('a requisition is sent with its lines or its files, never both', () => {
  const doc = {
    productCategoryId: '417',
    applyContent: '脱酸剂',
    applyCategoryId: 12,
    applyProductType: 0,
    details: [goods('A', { amount: '' })],
    detailFileKey: 'old',
    files: 'k1,k2',
  } as Requisition
  expect(write(doc, true)).toMatchObject({
    apply: { distributeStatus: 0, detailFileKey: '', recommendSupplierIds: '' },
    details: [{ amount: 0 }],
    files: [{ fileKey: 'k1' }, { fileKey: 'k2' }],
    processType: 'additiveApply',
  })
  // The copy still has `applyProductType` 0 and a line of goods, but category 15 overrides both.
  // The process type depends on the whole category text: '417' alone gives 'additiveApply',
  // '431,417' gives 'apply'.
  const files = {
    ...doc,
    productCategoryId: '431,417',
    applyCategoryId: 15, // never listed one by one
    detailFileKey: 'a,b',
  }
  expect(write(files, false)).toMatchObject({
    apply: {
      distributeStatus: 1,
      applyProductType: 1,
      detailFileKey: 'a,b',
      detailFile: ['a', 'b'],
      details: [],
    },
    details: [],
    processType: 'apply',
  })
})

test.each([
  ['宜兴工厂-滤袋采购合同-明滤', '滤袋'],
  ['滤袋采购合同', ''],
  ['宜兴工厂-采购合同', ''],
])('the goods in the contract’s name “%s”', (name, content) => {
  expect(contentOf(name)).toBe(content)
})

test('goods get other names only if the whole ids of project and category match', () => {
  expect(checkReplaceName(110, 417)).toBe(true)
  expect(checkReplaceName('75', '12,417')).toBe(true)
  expect(checkReplaceName(75, '1417')).toBe(false)
  expect(checkReplaceName(10, 417)).toBe(false)
  expect(checkReplaceName('', '')).toBe(false)
})
