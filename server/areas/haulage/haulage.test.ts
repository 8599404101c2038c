// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import '../../routes'
import { authenticateWith } from '../../http'
import { addSampleLedger } from '../../ledger/sample'
import { deliveries } from '../../ledger/tables'
import { addPerson, byNickName } from '../../people'
import { addSamplePeople } from '../../samplePeople'
import { openStore } from '../../store'
import { ask } from '../../testCompany'
import { addSampleHaulage } from './sample'

beforeEach(() => {
  // The token is simply the person's nickname in URL encoding, which lets a test act as anybody by
  // name.
  authenticateWith(token => byNickName(decodeURIComponent(token)))
  openStore()
  addSamplePeople()
  addSampleLedger()
  addSampleHaulage()
})

const idOf = (name: string) => byNickName(name)!.id
/**
 * Asks for 100 rows, so that a load isn't missed just because it stands on a later page.
 */
const loads = async () => (await ask('马强', 'GET trans/order/list', { pageSize: 100 })).rows
/**
 * People drive themselves unless another driver is named, as when 胡远 names 马强.
 */
const takeLoad = (person: string, orderId: unknown, driver = person, licensePlate = '苏B52077') =>
  ask(person, 'POST trans/order/grabOrders', { orderId, driverUserId: idOf(driver), licensePlate })

test('only one driver can take a load, and it comes back to the list after a cancellation', async () => {
  const [load, secondLoad] = await loads()
  expect((await takeLoad('马强', load!.id)).code).toBe(200)
  expect(deliveries.get(load!.id)).toMatchObject({
    status: 201,
    carrier: { driver: '马强', plate: '苏B52077' },
  })
  expect(await loads()).not.toContainEqual(expect.objectContaining({ id: load!.id }))

  // A different person and truck are used, so the refusal must come from the load being taken.
  expect((await takeLoad('胡远', load!.id, '马强', '苏B66208')).msg).toBe('该货源已被抢走或已撤回')
  // The driver and his truck are busy.
  expect((await takeLoad('胡远', secondLoad!.id, '马强', '苏B66208')).code).toBe(500)

  const cancellation = { id: load!.id, cancelRemark: '车辆故障' }
  // 胡远 didn't take this load and may not cancel it. The same request from 马强 then succeeds, which
  // shows that the request itself was in order.
  expect((await ask('胡远', 'PUT trans/order/cancelOrder', cancellation)).code).toBe(500)
  expect((await ask('马强', 'PUT trans/order/cancelOrder', cancellation)).code).toBe(200)
  // Both carrier and takenBy have to be cleared for the load to be free again.
  expect(deliveries.get(load!.id)).toMatchObject({ status: 106, carrier: undefined, takenBy: undefined })
  expect(await loads()).toContainEqual(expect.objectContaining({ id: load!.id }))
})

test('a shipped load can’t be cancelled, and the driver’s slips are added to the factory’s', async () => {
  const [load] = await loads()
  await takeLoad('马强', load!.id)
  const sent = {
    orderId: load!.id,
    deliveryTonsNumber: 29,
    shipTime: '2026-01-05 08:00:00',
    deliveryUrl: '/a',
  }
  // The factory confirms the shipment with its own slip '/a', which must survive the driver's
  // upload below.
  expect((await ask('赵磊', 'POST datamanager/salesorder/confirmSend', sent)).code).toBe(200)
  expect(
    (await ask('马强', 'PUT trans/order/cancelOrder', { id: load!.id, cancelRemark: '晚了' })).code,
  ).toBe(500)

  const form = new FormData()
  form.append('file', new File(['slip'], '磅单.png', { type: 'image/png' }))
  const { url } = (await ask<{ url: string }>('马强', 'POST common/upload', form)).data
  // The route expects the addresses as a JSON array inside a string.
  const upload = (address: string) =>
    ask('马强', 'PUT trans/order/uploadPound', { id: load!.id, deliveryUrl: JSON.stringify([address]) })
  // An address that didn't come from an upload to this server is refused, while the one returned
  // by common/upload is accepted.
  expect((await upload('https://elsewhere.example/track.png')).code).toBe(500)
  expect((await upload(url)).code).toBe(200)
  // The slips are joined with a comma, the factory's first.
  expect(deliveries.get(load!.id)).toMatchObject({ status: 301, sendSlips: `/a,${url}` })
})

test('a new user needs a truck and a driver, and nobody else can see the truck', async () => {
  addPerson({ nickName: '新人', phonenumber: '13911112222', letter: 'X', department: '车队', userType: '02' })
  // The code tells what is lacking: 501 a truck, 502 a driver, and 200 means that nothing is.
  const check = async () => (await ask('新人', 'GET trans/attestationInfo/checkVehicleDriver')).code
  expect(await check()).toBe(501)
  const { data: id } = await ask('新人', 'POST trans/vehicle', { licensePlateNum: '苏B12345' })
  expect(await check()).toBe(502)
  expect((await ask('马强', `GET trans/vehicle/${String(id)}`)).code).toBe(500)

  await ask('新人', 'POST trans/carownerDriver', { driverPhonenumber: byNickName('马强')!.phonenumber })
  const { rows } = await ask('马强', 'GET trans/message/getNotice')
  // The answer is built from the notice's own parameters, so this also checks that the notice
  // carries enough to find the invitation.
  const invitation = JSON.parse(
    String(rows.find(({ messageType }) => messageType === 10)!.jumpParams),
  ) as object
  // An invitation that is still open doesn't count as having a driver.
  expect(await check()).toBe(502)
  const answer = { ...invitation, driverAgree: 1 }
  // The inviter can't accept on the driver's behalf.
  expect((await ask('新人', 'PUT trans/carownerDriver/reviewApplication', answer)).code).toBe(500)
  expect((await ask('马强', 'PUT trans/carownerDriver/reviewApplication', answer)).code).toBe(200)
  expect(await check()).toBe(200)
})
