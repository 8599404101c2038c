/*
 * Checks which version is offered to the user, with a server that answers and with one that fails.
 * Each case sets the server's reply, and where needed a remembered offer, before `offered` runs
 * the check and reads the result.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { checkAppVersion } from '@/api/workbench'
import { setStorage } from '@/device/storage'
import { useAppUpdate } from './useAppUpdate'

vi.mock('@/api/workbench', () => ({ checkAppVersion: vi.fn() }))
vi.mock('../../package.json', () => ({ version: '1.6.5' }))

const hour = 60 * 60 * 1000
const remember = (version: string, hoursAgo: number) =>
  setStorage('updateInfo', { shouldShow: true, version, info: '', timestamp: Date.now() - hoursAgo * hour })

async function offered() {
  const { update, checkUpdate } = useAppUpdate()
  await checkUpdate()
  return update.value?.version
}

beforeEach(() => {
  localStorage.clear()
  setStorage('user_agree', true)
  setActivePinia(createPinia())
})

test('the server offers newer versions only', async () => {
  for (const [versionCode, offer] of [
    ['1.7', '1.7'],
    ['1.6.5', undefined],
  ]) {
    // The reply serves one call, so each round sets its own. `beforeEach` doesn't run between the
    // rounds.
    vi.mocked(checkAppVersion).mockResolvedValueOnce({
      code: 200,
      data: { versionCode: versionCode!, content: '' },
    })
    expect(await offered()).toBe(offer)
  }
})

// The limit lies at eight hours: 8 offers 1.7 again, 7 doesn't. In the last row the time has
// passed, but 1.6.5 equals the mocked package version.
test.each([
  ['1.7', 8, '1.7'],
  ['1.7', 7, undefined],
  ['1.6.5', 9, undefined], // installed meanwhile
])('without an answer, %s put off %i hours ago offers %s', async (version, hoursAgo, offer) => {
  vi.mocked(checkAppVersion).mockRejectedValueOnce(new Error())
  remember(version, hoursAgo)
  expect(await offered()).toBe(offer)
})
