/*
 * Runs `makePhoneCall` on three kinds of phone with the device modules mocked, and counts the
 * questions, dialled calls and visits to the settings.
 */
import { expect, test, vi } from 'vitest'
import { callPermission, dial } from '@/device/call'
import { openSettings, systemInfo } from '@/device/system'
import { makePhoneCall } from './calls'

vi.mock('@/device/call')
vi.mock('@/device/system')
// Passes the promise straight through, so the permission's result still reaches the code under
// test.
vi.mock('@/host', () => ({ withLoading: (_text: string, work: Promise<unknown>) => work }))

test.each([
  { phone: 'an iPhone', platform: 'ios', brand: 'apple', asks: 0, dials: 1, settings: 0 },
  { phone: 'an Android phone', platform: 'android', brand: 'xiaomi', asks: 1, dials: 1, settings: 0 },
  { phone: 'a phone that refuses', platform: 'android', brand: 'HUAWEI', asks: 0, dials: 0, settings: 1 },
] as const)(
  '$phone asks $asks times, dials $dials times',
  async ({ platform, brand, asks, dials, settings }) => {
    // The mocks are shared by all cases, so counts from an earlier case would otherwise add up.
    vi.clearAllMocks()
    vi.mocked(systemInfo).mockReturnValue({ platform, brand, appVersion: '' })
    // The refusal matters only for the HUAWEI case; the other two never ask for this permission.
    vi.mocked(callPermission).mockResolvedValue(false)
    const choose = vi.fn().mockResolvedValue(true)
    await makePhoneCall({ choose, confirm: async () => true }, '13800000001')
    expect(choose).toHaveBeenCalledTimes(asks)
    expect(dial).toHaveBeenCalledTimes(dials)
    expect(openSettings).toHaveBeenCalledTimes(settings)
  },
)
