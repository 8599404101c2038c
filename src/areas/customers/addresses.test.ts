/*
 * Checks when an address takes over its customer's region and when it counts as empty.
 */
import { expect, test } from 'vitest'
import { isOnlyPlace, movedTo, type Address } from './addresses'

const place = { provinceId: 1, cityId: 2, areaId: 3, addressName: '江苏省无锡市宜兴市' }
const other = { provinceId: 1, cityId: 4, areaId: 5, addressName: '江苏省南京市江宁区' }
const blank: Address = {
  provinceId: '',
  cityId: '',
  areaId: '',
  addressName: '',
  address: '',
  name: '',
  mobile: '',
}

// The last column is the expected `areaId`: 3 is the customer's region, 5 the address's own. The
// stored address keeps 5 although its region was once filled in, because it has an id.
test.each([
  ['an empty address gets', blank, 3],
  ['an address that already got it before gets', movedTo(other, blank), 3],
  ['an address whose region was chosen doesn’t get', { ...blank, ...other }, 5],
  ['a stored address doesn’t get', { ...movedTo(other, blank), id: 7 }, 5],
])('%s the region of its customer', (_, address, areaId) => {
  expect(movedTo(place, address).areaId).toBe(areaId)
})

test('an address with nothing but the customer’s region is empty', () => {
  const address = movedTo(place, blank)
  expect(isOnlyPlace(address)).toBe(true)
  expect(isOnlyPlace({ ...address, address: '环保大道1号' })).toBe(false)
})
