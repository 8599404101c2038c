import type { Id } from '@/documents/shapes'
import { nameOf, type Place } from './places'

/** An address to which a customer's goods are sent. */
export interface Address extends Place {
  id?: Id
  address: string
  name: string
  mobile: string
  /** The region's names and the address, which the server joins. */
  detailAddress?: string
  /** The region was filled in from the customer's own, not chosen by the user. */
  isAtCustomer?: boolean
}

/** Fills in the customer's region after the user has chosen it. A region that the user chose for the address stays. */
export const movedTo = (place: Place, address: Address): Address =>
  !address.areaId || (address.isAtCustomer && !address.id)
    ? { ...address, ...place, isAtCustomer: true }
    : address

/** The address has nothing but the region that was filled in from the customer's own. */
export const isOnlyPlace = ({ isAtCustomer, id, address, name, mobile }: Address) =>
  isAtCustomer && !id && !address && !name && !mobile

/** The address in the form that the server stores. The joined text would be that of before the change. */
export const sentAddress = async ({ isAtCustomer, detailAddress, ...address }: Address) => ({
  ...address,
  addressName: await nameOf(address),
})
