import { table, type Row } from '../store'

// What the company sells and to whom. Nothing is booked: whatever is owed, invoiced or allowed is worked out of
// these records and of approved documents whenever it is asked for (standing.ts).

/** Powder (1) is sold in tankers, granules (2) in bags of a ton. */
export type ProductType = 1 | 2

export interface Product extends Row {
  code: string
  productName: string
  productType: ProductType
  specification: string
  factories: number[]
}

/** How much a customer uses of a product in a month; with `basicType` 1 as under a framework contract. */
interface Usage {
  productType: ProductType
  monthUsage: number
  basicType: 1 | 2
}

export interface Customer extends Row {
  /** 0 signs contracts; 3 is a unit that uses what its party buys. */
  userIdentity: 0 | 3
  partnerUserId?: number
  companyname: string
  companyReferred: string
  salesArea: string
  industryType: string
  /** The sales manager. */
  salesId: number
  expandDto: Usage[]
  createTime: string
  /** The rest of its form, as it was sent. */
  form: Record<string, unknown>
}

export interface Address extends Row {
  userId: number
  linkMan: string
  mobile: string
  provinceId: number
  cityId: number
  areaId: number
  address: string
}

/** 105 ordered, 106 has its factory, 201 has its carrier, 301 shipped, 401 signed for, 501 settled, 202 cancelled. */
export type OrderStatus = 105 | 106 | 201 | 202 | 301 | 401 | 501

interface Carrier {
  company: string
  plate: string
  driver: string
  mobile: string
  card: string
}

/** One unloading. The trucks of an order share its `mainId`; a truck unloaded twice has one `truckId`. */
export interface Delivery extends Row {
  mainId: number
  truckId: number
  orderSn: string
  /** 0 sold, 1 trial, 2 research, 3 transfer, 4 gift, 5 for adjusting, 6 for a first filling. */
  orderType: number
  status: OrderStatus
  /** Who signed the contract, and who uses the goods. */
  customerId: number
  unitId: number
  contact: string
  mobile: string
  address: string
  contractNo: string
  productId: number
  factoryId?: number
  /** 0 small truck, 1 large truck, 2 tanker. */
  carModel: number
  /** 0 emission class V, 1 class VI. */
  carType: number
  buyCapacity: number
  price: number
  message: string
  addTime: string
  updateTime: string
  loadTime?: string
  carrier?: Carrier
  /** The driver or owner who took the load. */
  takenBy?: number
  /** 1 = fetched by the customer. */
  freightType: number
  freightPrice?: number
  extraCharge?: number
  extraReason?: string
  sendNo?: string
  shipTime?: string
  sendQuantity?: number
  packages?: number
  /** Addresses of pictures, joined by ",". */
  sendSlips?: string
  deliverRemark?: string
  outTrackingNo?: string
  confirmTime?: string
  confirmQuantity?: number
  confirmSlips?: string
  returned?: { day: string; tons: number; slip: string }
  cancelRemark?: string
}

/** What a salesperson means to sell in a month, in tons by tanker and in bags. */
export interface Plan extends Row {
  userId: number
  month: string
  factoryId: number
  productCode: string
  tankerNum: number
  tonpackageNum: number
}

/** Of a salesperson, for a year. */
export interface Target extends Row {
  userId: number
  year: number
  guests: number
  tons: number
}

export const products = table<Product>('products')
export const customers = table<Customer>('customers')
export const addresses = table<Address>('addresses')
export const deliveries = table<Delivery>('deliveries')
export const plans = table<Plan>('plans')
export const targets = table<Target>('targets')

export const deliveriesOf = deliveries.indexBy(({ customerId }) => String(customerId))
export const deliveriesTo = deliveries.indexBy(({ unitId }) => String(unitId))
export const unitsOf = customers.indexBy(({ partnerUserId }) => String(partnerUserId ?? ''))
/** Those who sign contracts, as against units that use what their party buys. */
export const isParty = ({ userIdentity }: Customer) => userIdentity === 0
export const customerName = (id: unknown) => customers.get(id)?.companyname
/** Who signs the contracts for a customer, or for a unit that uses what its party buys. */
export const partyOf = (customer: Customer) => customers.get(customer.partnerUserId) ?? customer
/** The units of a party, as pickers offer them. */
export const unitChoices = ({ id }: Customer) =>
  unitsOf(String(id)).map(unit => ({ userId: unit.id, customerName: unit.companyname }))
export const productOf = ({ productId }: Delivery) => products.get(productId)
