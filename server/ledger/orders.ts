import { now } from '../clock'
import { documentsOf } from '../documents'
import { refuse } from '../http'
import { fullAddress } from '../regions'
import { nextId } from '../store'
import { salesContracts } from './kinds'
import { round } from './standing'
import { addresses, customers, deliveries, partyOf, products, type Customer, type Delivery } from './tables'

/** What a truck of each kind carries, by its code, and how the load is packed. */
export const truckKinds = [
  { name: '吨包小车', tons: 8, packing: '10包' },
  { name: '吨包大车', tons: 32, packing: '40包' },
  { name: '罐车', tons: 30, packing: '30吨' },
]
/** A bag of granules. */
export const tonsPerBag = 0.8

/** Under which contracts may be ordered, the newest first. */
export const contractsFor = (customer: Customer) =>
  documentsOf(salesContracts)
    .filter(({ state, fields }) => state === 'approved' && fields.customerId === partyOf(customer).id)
    .map(({ fields }) => ({
      contractNo: String(fields.contractNo),
      otherContractNo: String(fields.otherContractNo ?? ''),
      price: Number(fields.price),
    }))
    .reverse()

/** Where a truck is unloaded. */
export interface Stop {
  userId: unknown
  addressId: unknown
  /** Of all trucks together. */
  tons: number
  contractNo?: unknown
  message?: unknown
}
export type Load = Pick<Delivery, 'orderType' | 'productId' | 'carModel' | 'carType' | 'freightType'>

function bill({ userId, addressId, contractNo, message }: Stop) {
  const unit = customers.get(userId) ?? refuse('客户不存在')
  const address = addresses.get(addressId)
  if (address?.userId !== unit.id) refuse('客户没有收货地址无法发货')
  const contracts = contractsFor(unit)
  const contract = contractNo ? contracts.find(each => each.contractNo === contractNo) : contracts[0]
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

/** One truck after another takes an equal share of each stop's tons. */
export function placeOrder(load: Load, stops: Stop[], trucks = 1): Delivery[] {
  return lay(
    load,
    stops.map(stop => ({ ...bill(stop), tons: stop.tons })),
    trucks,
  )
}

/** Goods that the company moves to a store of its own. */
export const placeTransfer = (load: Load, tons: number, message: string) =>
  lay(load, [{ ...noCustomer, message, tons }], 1)
const noCustomer = {
  customerId: 0,
  unitId: 0,
  contact: '',
  mobile: '',
  address: '中转仓库',
  contractNo: '',
  price: 0,
}

function lay(load: Load, stops: (ReturnType<typeof bill> & { tons: number })[], trucks: number): Delivery[] {
  if (!products.get(load.productId)) refuse('请选择剂种型号')
  if (!stops.every(({ tons }) => tons > 0)) refuse('请输入正确的发货吨数')
  const mainId = nextId()
  const number = `XS${now().slice(0, 10).replaceAll('-', '')}${mainId}`
  const laid: Delivery[] = []
  for (let truck = 1; truck <= trucks; truck++) {
    const truckId = nextId()
    for (const { tons, ...stop } of stops) {
      const share = round(tons / trucks)
      laid.push(
        deliveries.add({
          ...load,
          ...stop,
          mainId,
          truckId,
          orderSn: `${number}-${laid.length + 1}`,
          status: 105,
          // The last one takes what rounding has left.
          buyCapacity: truck < trucks ? share : round(tons - share * (trucks - 1)),
          addTime: now(),
          updateTime: now(),
        }),
      )
    }
  }
  return laid
}
