import type { Id } from '@/documents/shapes'
import { nameOf, type Place } from './places'

/** Where a customer has its goods sent. */
export interface Address extends Place {
  id?: Id
  address: string
  name: string
  mobile: string
  /** Nobody chose its region: it is where the customer is. */
  isAtCustomer?: boolean
}

/** What becomes of an address when the customer's own place is chosen: a region of its own stays. */
export const movedTo = (place: Place, address: Address): Address =>
  !address.areaId || (address.isAtCustomer && !address.id)
    ? { ...address, ...place, isAtCustomer: true }
    : address

/** Nothing was written but the customer's own place, which came by itself. */
export const isOnlyPlace = ({ isAtCustomer, id, address, name, mobile }: Address) =>
  isAtCustomer && !id && !address && !name && !mobile

/** As the server keeps it. */
export const sentAddress = async ({ isAtCustomer, ...address }: Address) => ({
  ...address,
  addressName: await nameOf(address),
})
