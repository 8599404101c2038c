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

test.each([
  ['an empty one', blank, 3],
  ['one that has followed before', movedTo(other, blank), 3],
  ['one with a region of its own', { ...blank, ...other }, 5],
  ['a stored one', { ...movedTo(other, blank), id: 7 }, 5],
])('%s moves with its customer, or stays', (_, address, areaId) => {
  expect(movedTo(place, address).areaId).toBe(areaId)
})

test('a place that came by itself is no address yet', () => {
  const address = movedTo(place, blank)
  expect(isOnlyPlace(address)).toBe(true)
  expect(isOnlyPlace({ ...address, address: '环保大道1号' })).toBe(false)
})
