/*
 * Fills this area's tables with a demonstration state: open loads, a driver and a vehicle owner
 * with accepted papers, their vehicles, the invitation that links them, notices and a reward.
 * Customers, products and people are looked up by name or type, so their rows must exist before
 * this runs. New loads go through the ledger's own functions for placing and moving orders, while
 * the driver's past deliveries are changed directly.
 */
import { readFileSync } from 'node:fs'
import { atTime, day, timeAgo } from '../../clock'
import { saveFile } from '../../files'
import { moveDelivery } from '../../ledger/moves'
import { contractsFor, placeOrder } from '../../ledger/orders'
import { addresses, customers, deliveries, products } from '../../ledger/tables'
import { byNickName } from '../../people'
import { invitations, notices, papers, rewards, vehicles } from './tables'
import { freightOf } from './waybills'

/**
 * The path is relative, so the server must be started from the directory that contains `server`.
 */
const photo = (paper: '身份证' | '驾驶证' | '行驶证') =>
  saveFile(`${paper}.png`, 'image/png', readFileSync(`server/areas/haulage/photos/${paper}.png`)).fileKey

/**
 * Keep the key `idCardNum`: when a load is taken, the number is read from the driver's form under
 * this key.
 */
const form = (name: string, idCardNum: string) => ({
  name,
  idCardNum,
  idCardFront: photo('身份证'),
  idCardBack: photo('身份证'),
  driversLicenseHomepage: photo('驾驶证'),
  driversLicenseDeputypage: photo('驾驶证'),
  driversLicenseStart: '2016-05-18',
  driversLicenseEnd: '2099-12-31',
  quasiDrivingType: 'A2',
})
const truck = (licensePlateNum: string, vehicleOwner: string) => ({
  licensePlateNum,
  vehicleOwner,
  licensePlateColor: '黄色',
  energyType: '柴油/油车',
  yearInspectEffective: day(200),
  drivingLicenseFront: photo('行驶证'),
  drivingLicenseBack: photo('行驶证'),
})

/** Adds orders that have a factory and wait for a driver. */
function addLoads(): void {
  // The product type also decides the truck and the tons: type 1 gives `carModel` 2 and 30 tons,
  // type 2 gives `carModel` 1 and 32 tons.
  const loads: [name: string, factoryId: number, productType: 1 | 2][] = [
    ['成都万兴', 203, 1],
    ['太原同舟', 202, 2],
    ['聊城信发', 202, 1],
    ['昆山鹿城', 201, 2],
  ]
  loads.forEach(([name, factoryId, productType], index) => {
    const unit = customers.find(({ companyname }) => companyname.startsWith(name))!
    const load = {
      orderType: 0,
      productId: products.find(product => product.productType === productType)!.id,
      carModel: productType === 1 ? 2 : 1,
      carType: index % 2,
      freightType: 0,
    }
    const stop = {
      userId: unit.id,
      addressId: addresses.find(({ userId }) => userId === unit.id)?.id,
      tons: productType === 1 ? 30 : 32,
      contractNo: contractsFor(unit)[0]?.contractNo,
    }
    // The index becomes the tens digit of the minutes: 10:05, 10:15, 10:25, 10:35. More than six
    // rows would give an impossible time such as 10:65. Status 106 and the factory are both needed
    // for the order to count as a load.
    atTime(timeAgo(5, `10:${index}5`), () =>
      moveDelivery(placeOrder(load, [stop])[0]!.id, 106, { factoryId }),
    )
  })
}

/** Adds a driver with his own truck, and a vehicle owner for whom he also drives. */
export function addSampleHaulage(): void {
  addLoads()
  const driver = byNickName('马强')!
  const owner = byNickName('胡远')!
  const people = [
    [driver, 2, '320282198605112417'],
    [owner, 1, '32028219790823301X'],
  ] as const
  // Mark 1 means accepted. Only 马强 gets papers of type 2, so `isDriver` holds for him but not for
  // 胡远, who needs the invitation below to have a driver to choose.
  for (const [{ id: userId, nickName: name }, driveType, card] of people) {
    papers.add({ userId, driveType, name, certificationMark: 1, form: form(name, card) })
  }
  for (const [{ id: userId, nickName }, plate] of [
    [driver, '苏B52077'],
    [owner, '苏B66208'],
    [owner, '苏B66219'],
  ] as const) {
    vehicles.add({ userId, licensePlateNum: plate, form: truck(plate, nickName) })
  }
  const createTime = timeAgo(60, '10:12')
  invitations.add({ ownerId: owner.id, driverId: driver.id, driverAgree: 1, createTime })

  // The driver's old deliveries get his own truck and phone number.
  for (const delivery of deliveries.filter(
    ({ carrier, status }) => carrier?.driver === '马强' && status >= 401,
  )) {
    // A waybill is found by `takenBy` or by the carrier's phone number, so both are set here. The
    // spread keeps the carrier's other fields, and the price is what the driver's totals add up.
    deliveries.change(delivery.id, {
      takenBy: driver.id,
      freightPrice: freightOf(delivery),
      carrier: { ...delivery.carrier!, plate: '苏B52077', mobile: driver.phonenumber },
    })
  }

  // These messages have no `userId`, so they are for everybody.
  const commonFields = { createTime: timeAgo(6, '09:00'), messageType: 0, jumpParams: '' }
  notices.add({
    ...commonFields,
    feed: 'activity',
    messageTitle: '分享货源有奖励',
    messageContent: '把货源分享给其他司机，对方完成首单后您可得50元奖励。',
  })
  notices.add({
    ...commonFields,
    feed: 'system',
    messageTitle: '进厂安全提醒',
    messageContent: '进厂装货请佩戴安全帽、穿反光背心，罐车须携带清洗证明。',
  })
  rewards.add({
    userId: driver.id,
    amount: 50,
    createTime: timeAgo(12, '16:40'),
    description: '分享货源成功得50元奖励',
  })
}
