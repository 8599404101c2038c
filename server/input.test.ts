// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { Fields } from './http'
import { firstMenus } from './menus'
import { byNickName, users } from './people'
import './routes'
import { ask, openCompany } from './testCompany'

// Runs before each row of the table below too, since `test.each` makes every row a test of its
// own.
beforeEach(() => {
  openCompany()
  users.change(byNickName('林晓')!.id, { menuIds: firstMenus(['sales']) })
})

// Every body here is valid JSON and an object or a list, so `parseBody` lets it through and the
// refusal has to come later. The amount '1O0' holds a letter O, not a zero.
test.each<[request: string, sent: Fields]>([
  ['POST datamanager/reimbursement', { title: '耗材', details: '硒鼓' }],
  ['POST datamanager/reimbursement', { title: '耗材', details: [null] }],
  ['POST datamanager/reimbursement', { title: '耗材', details: [], requestedAmount: '1O0' }],
  ['POST datamanager/officepayment', { details: [] }],
  ['POST datamanager/otherinvoice', { otherInvoice: { auditStatus: 1 }, detailList: { quantity: 1 } }],
  ['POST datamanager/companyReceive/addReceiveMoney', { receiveMoney: { yuan: 100 } }],
  ['POST datamanager/customer', { user: { companyname: '绿能', regionJson: '320000' } }],
  ['POST datamanager/customer', { user: { companyname: '绿能' }, expandDto: 40 }],
  ['POST datamanager/materialinspection', { factoryId: 201, sampleTime: ['2026-01-05'] }],
  ['POST datamanager/product', { productName: { name: '消石灰' } }],
  ['POST datamanager/shifts/add', ['早班'] as never],
])('%s refuses %o', async (request, sent) => {
  // The message matters as much as the code: `route` also answers 500 when a handler crashes, but
  // then with '服务器内部错误'.
  expect(await ask('林晓', request, sent)).toMatchObject({ code: 500, msg: '提交的内容格式有误' })
})

test('a missing list counts as an empty one', async () => {
  const { data: id } = await ask('林晓', 'POST datamanager/labor/submit', { reason: '搬运' })
  // `route` drops an empty list only when it is `data` itself, not one nested inside it like
  // `details`.
  expect((await ask('林晓', `GET datamanager/labor/${id}`)).data).toMatchObject({ details: [], money: 0 })
})
