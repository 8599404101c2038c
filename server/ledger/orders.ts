import { now } from '../clock'
import { documentsOf } from '../documents'
import { refuse } from '../http'
import { fullAddress } from '../regions'
import { nextId } from '../store'
import { salesContracts } from './kinds'
import { round } from './standing'
import { addresses, customers, deliveries, partyOf, products, type Customer, type Delivery } from './tables'

/** The kinds of trucks, with the tons that they carry. A kind's code is its place in this list. */
export const truckKinds = [
  { name: '吨包小车', tons: 8, packing: '10包' },
  { name: '吨包大车', tons: 32, packing: '40包' },
  { name: '罐车', tons: 30, packing: '30吨' },
]
export const tonsPerBag = 0.8

/** The contracts under which a customer can order, the newest first. */
export const contractsFor = (customer: Customer) =>
  documentsOf(salesContracts)
    .filter(({ state, fields }) => state === 'approved' && fields.customerId === partyOf(customer).id)
    .map(({ fields }) => ({
      contractNo: String(fields.contractNo),
      otherContractNo: String(fields.otherContractNo ?? ''),
      price: Number(fields.price),
    }))
    .reverse()

/** A place where trucks are unloaded. */
export interface Stop {
  userId: unknown
  addressId: unknown
  /** The tons for this place, of all trucks together. */
  tons: number
  contractNo?: unknown
  message?: unknown
}
export type Load = Pick<Delivery, 'orderType' | 'productId' | 'carModel' | 'carType' | 'freightType'>

/** The fields that a delivery takes from its customer, address and contract. */
function receiverFields({ userId, addressId, contractNo, message }: Stop) {
  const unit = customers.get(userId) ?? refuse('客户不存在')
  const address = addresses.get(addressId)
  if (address?.userId !== unit.id) refuse('客户没有收货地址无法发货')
  const contracts = contractsFor(unit)
  const contract = contractNo ? contracts.find(entry => entry.contractNo === contractNo) : contracts[0]
  if (contractNo && !contract) refuse('合同不属于该客户')
  return {
    customerId: partyOf(unit).id,
    unitId: unit.id,
    contact: address.linkMan,
    mobile: address.mobile,
    address: fullAddress(address),
    contractNo: contract?.contractNo ?? '',
    price: contract?.price ?? 0,
    message: String(message ?? ''),
  }
}

/** Adds an order. Each truck gets an equal share of every stop's tons. */
export function placeOrder(load: Load, stops: Stop[], trucks = 1): Delivery[] {
  return addDeliveries(
    load,
    stops.map(stop => ({ ...receiverFields(stop), tons: stop.tons })),
    trucks,
  )
}

/** Adds an order that brings goods to the company's own store. */
export const placeTransfer = (load: Load, tons: number, message: string) =>
  addDeliveries(load, [{ ...ownStore, message, tons }], 1)
const ownStore = {
  customerId: 0,
  unitId: 0,
  contact: '',
  mobile: '',
  address: '中转仓库',
  contractNo: '',
  price: 0,
}

type Receiver = ReturnType<typeof receiverFields> & { tons: number }
function addDeliveries(load: Load, receivers: Receiver[], trucks: number): Delivery[] {
  if (!products.get(load.productId)) refuse('请选择剂种型号')
  if (!receivers.every(({ tons }) => tons > 0)) refuse('请输入正确的发货吨数')
  const mainId = nextId()
  const number = `XS${now().slice(0, 10).replaceAll('-', '')}${mainId}`
  const added: Delivery[] = []
  for (let truck = 1; truck <= trucks; truck++) {
    const truckId = nextId()
    for (const { tons, ...receiver } of receivers) {
      const share = round(tons / trucks)
      added.push(
        deliveries.add({
          ...load,
          ...receiver,
          mainId,
          truckId,
          orderSn: `${number}-${added.length + 1}`,
          status: 105,
          // The last truck gets the rest that rounding leaves.
          buyCapacity: truck < trucks ? share : round(tons - share * (trucks - 1)),
          addTime: now(),
          updateTime: now(),
        }),
      )
    }
  }
  return added
}
