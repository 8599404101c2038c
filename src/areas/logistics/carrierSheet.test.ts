/*
 * Covers how `withDriver` fills or empties phone and id card when a driver is picked from the list
 * or only named.
 */
import { expect, test, vi } from 'vitest'
import { withDriver, type DeliveryNote } from './carrierSheet'

vi.mock('@/host', () => ({ open: vi.fn(), showToast: vi.fn() }))

const came = { driverName: '郑海', driverMobile: '13800003002', driverCard: '3202' }
const zheng = { level: 3, pid: 2, isDel: 0, name: '郑海', phone: '13800003002', idCard: '3202' }

test.each([
  ['a chosen driver brings both', zheng, {}, { driverMobile: '13800003002', driverCard: '3202' }],
  ['another name leaves neither', '陆建平', {}, { driverMobile: '', driverCard: '' }],
  ['but what was typed', '陆建平', { driverMobile: '139' }, { driverMobile: '139', driverCard: '' }],
])('%s', (_case, driver, typed, expected) => {
  // `typed` is spread last: '139' differs from the known number and is kept, while the card still
  // equals the known '3202' and is emptied.
  expect(withDriver(driver, { ...came, known: came, ...typed } as DeliveryNote)).toMatchObject(expected)
})

test('the same name once more changes nothing', () => {
  expect(withDriver('郑海 ', { ...came, known: came } as DeliveryNote)).toEqual({})
})
