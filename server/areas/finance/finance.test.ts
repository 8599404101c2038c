// @vitest-environment node
import { beforeAll, expect, test } from 'vitest'
import type { Fields } from '../../http'
import '../../routes'
import { addSampleData } from '../../sampleData'
import { openStore } from '../../store'
import { ask, openCompany } from '../../testCompany'

// The sample data is written to the store, so the store must be open first. The tests share this
// one store, and approvals made in one test remain for the next.
beforeAll(() => {
  openCompany()
  openStore()
  addSampleData()
})

/**
 * Finds the person's first open task of a flow type. The large page size keeps the task from
 * falling onto a later page.
 */
const taskOf = async (person: string, type: string) =>
  (await ask(person, 'GET datamanager/homePage/needToDealtWith', { pageSize: 200 })).rows.find(
    ({ flowType }) => flowType === type,
  )!

test('a requested invoice covers all received goods, and after its approval nothing lacks an invoice', async () => {
  const { customerId, quantity } = (await taskOf('郑华', 'externalInvoice')).variables as Fields
  const uninvoicedTons = async () => {
    // The start date matters: without one, the route leaves out goods received in the current
    // month, and the sums could differ.
    const query = { vroUserId: customerId, confirmStartTime: '2020-01-01' }
    const { rows } = await ask('孙悦', 'GET datamanager/salesorder/getNotInvoicedDetail', query)
    return rows.reduce((tons, row) => tons + Number(row.confirmInvoiceQuantity), 0)
  }
  expect(await uninvoicedTons()).toBeCloseTo(Number(quantity))
  // The order follows the nodes of the flow: the second person's task is looked up after the first
  // approval has passed the flow on.
  for (const person of ['郑华', '孙悦']) {
    const { id } = await taskOf(person, 'externalInvoice')
    await ask(person, `PUT camunda/task/documentReview?taskId=${String(id)}&type=1&reason=ok`)
  }
  expect(await uninvoicedTons()).toBe(0)
})

test('applicant and approver of a payment see the same sum of earlier payments', async () => {
  const { flowProcessList: steps, variables } = await taskOf('孙悦', 'payment')
  const id = (steps as Fields[])[0]!.relationCode
  const { contractNo } = variables as Fields
  const { data } = await ask('刘洋', 'GET datamanager/settlement/getPayMentByContractNo', { contractNo })
  const request = await ask<{ settlementList: Fields[] }>(
    '孙悦',
    'GET datamanager/settlement/getByIdWithChild',
    { id },
  )
  expect(data.settlementMoney).toBe(30_275)
  // toMatchObject allows the request to carry further fields, but those the applicant sees must be
  // equal.
  expect(request.data.settlementList[0]).toMatchObject(data)
})
