/*
 * Checks the options and names built from a small list of regions. The list has a city with a
 * district, a city without any, and a district directly below a municipality.
 */
import { expect, test } from 'vitest'
import { districtsIn, nameIn, type Region } from './places'

const regions: Region[] = [
  { id: 11, name: '江苏省', code: '320000' },
  { id: 12, name: '无锡市', code: '320200' },
  { id: 13, name: '宜兴市', code: '320282' },
  { id: 14, name: '南京市', code: '320100' },
  { id: 21, name: '北京市', code: '110000' },
  { id: 22, name: '朝阳区', code: '110105' },
]

test('the codes of regions tell the province and city of a district, and its record has their ids', () => {
  expect(
    districtsIn(regions).map(({ label, record }) => [label, ...Object.values(record as object)]),
  ).toEqual([
    ['江苏省无锡市宜兴市', 11, 12, 13, '江苏省无锡市宜兴市'],
    ['江苏省南京市', 11, 14, 14, '江苏省南京市'],
    ['北京市朝阳区', 21, 22, 22, '北京市朝阳区'],
  ])
})

// The cases cover an id stored as text, one id for both city and district, which is named once,
// and the unknown id 99, which adds nothing.
test.each([
  [{ provinceId: 11, cityId: '12', areaId: 13 }, '江苏省无锡市宜兴市'],
  [{ provinceId: 21, cityId: 22, areaId: 22 }, '北京市朝阳区'],
  [{ provinceId: 11, cityId: 14, areaId: 99 }, '江苏省南京市'],
])('the name of the stored place %j is %s', (place, name) => {
  expect(nameIn(regions, { ...place, addressName: '' })).toBe(name)
})
