import { table, type Row } from '../store'

// Products, customers and deliveries. No record stores what a customer owes or may still order: standing.ts
// calculates it from these records and from approved documents for each request.

/** Powder (1) is sold in tankers, granules (2) in bags of a ton. */
export type ProductType = 1 | 2

export interface Product extends Row {
  code: string
  productName: string
  productType: ProductType
  specification: string
  factories: number[]
}

/** The tons of a product that a customer uses in a month. `basicType` 1: under a framework contract. */
interface Usage {
  productType: ProductType
  monthUsage: number
  basicType: 1 | 2
}

export interface Customer extends Row {
  /** 0: a party, which signs contracts. 3: a unit, which uses goods that its party buys. */
  userIdentity: 0 | 3
  /** The id of a unit's party. */
  partnerUserId?: number
  companyname: string
  companyReferred: string
  salesArea: string
  industryType: string
  /** The id of the sales manager. */
  salesId: number
  expandDto: Usage[]
  createTime: string
  /** All other fields of the customer's form. */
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

/**
 * 105 ordered, 106 has a factory, 201 has a carrier, 202 cancelled, 301 shipped, 401 received, 501 settled.
 */
export type OrderStatus = 105 | 106 | 201 | 202 | 301 | 401 | 501

interface Carrier {
  company: string
  plate: string
  driver: string
  mobile: string
  card: string
}

/**
 * What one truck unloads at one place. All deliveries of an order have the same `mainId`. A truck that
 * unloads at two places makes two deliveries with the same `truckId`.
 */
export interface Delivery extends Row {
  mainId: number
  truckId: number
  orderSn: string
  /**
   * 0: sale, 1: trial, 2: research, 3: transfer, 4: gift, 5: for adjusting a plant, 6: for its first filling.
   */
  orderType: number
  status: OrderStatus
  /** The party to the contract. */
  customerId: number
  /** The customer or unit that uses the goods. */
  unitId: number
  contact: string
  mobile: string
  address: string
  contractNo: string
  productId: number
  factoryId?: number
  /** 0: small truck, 1: large truck, 2: tanker. */
  carModel: number
  /** The truck's emission class. 0: V, 1: VI. */
  carType: number
  buyCapacity: number
  price: number
  message: string
  addTime: string
  updateTime: string
  loadTime?: string
  carrier?: Carrier
  /** The id of the driver or vehicle owner who took the order. */
  takenBy?: number
  /** 1: the customer fetches the goods. */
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

/** The tons that a salesperson plans to sell in a month, by tanker and in bags. */
export interface Plan extends Row {
  userId: number
  month: string
  factoryId: number
  productCode: string
  tankerNum: number
  tonpackageNum: number
}

/** A salesperson's target for a year: new customers and tons. */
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
export const isParty = ({ userIdentity }: Customer) => userIdentity === 0
export const customerName = (id: unknown) => customers.get(id)?.companyname
/** A unit's party, or the customer itself. */
export const partyOf = (customer: Customer) => customers.get(customer.partnerUserId) ?? customer
/** A party's units, as choices for forms. */
export const unitChoices = ({ id }: Customer) =>
  unitsOf(String(id)).map(unit => ({ userId: unit.id, customerName: unit.companyname }))
export const productOf = ({ productId }: Delivery) => products.get(productId)
