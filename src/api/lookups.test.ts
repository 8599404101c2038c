/*
 * Checks how records become options, and how a name appears once its list has loaded. The mocked
 * `getList` reads `answers` by path, so a test fills its path before anything loads it.
 * `watchEffect` records the names shown over time.
 */
import { expect, test, vi } from 'vitest'
import { nextTick, watchEffect } from 'vue'
import { connectSession } from '@/common/request'
import { nameFrom, optionsFrom } from './lookups'

const answers: Record<string, object[]> = {}
// Vitest moves this call above the imports; `answers` is read only when `getList` runs, after it
// has been set.
vi.mock('./requests', async original => ({
  ...(await original<object>()),
  getList: (path: string) => Promise.resolve(answers[path] ?? []),
}))
vi.mock('@/store/session', () => ({ useSession: () => ({ userInfo: {} }) }))

test('the value and the label of an option each come from the first of their keys that a record has', async () => {
  answers.programs = [
    { programId: 3, id: 8, programName: '脱硫改造' },
    { id: 4, programName: '新建' },
    { id: 5, name: '扩建' },
    { id: 6 },
  ]
  // The first record has both ids, and 3 wins over 8. The last has no label key and is left out.
  const options = await optionsFrom('programs', ['programId', 'id'], ['programName', 'name'])
  expect(options.map(({ value, label }) => [value, label])).toEqual([
    [3, '脱硫改造'],
    [4, '新建'],
    [5, '扩建'],
  ])
})

test('a name is undefined until its list has loaded, and shows then', async () => {
  answers.types = [{ id: 7, name: '年假' }]
  const types = vi.fn(() => optionsFrom('types', 'id', 'name'))
  const shown: (string | undefined)[] = []
  watchEffect(() => shown.push(nameFrom(types, '7')))
  // While the list is loading, even the fallback is held back.
  expect(nameFrom(types, '8', '未知')).toBeUndefined()
  await vi.waitFor(() => expect(shown).toEqual([undefined, '年假']))
  await nextTick()
  // The text '7' matched the number 7 above, and all these lookups shared one load.
  expect([nameFrom(types, ''), nameFrom(types, '8', '未知'), types.mock.calls.length]).toEqual([
    undefined,
    '未知',
    1,
  ])
})

test('a name that one user may not see shows for the next user at once', async () => {
  let token = 'one'
  connectSession({ token: () => token, expired() {}, disabled() {}, alertTitle() {} })
  answers.factories = [{ id: 1, name: '宜兴' }]
  const factories = () => optionsFrom('factories', 'id', 'name')
  const shown: (string | undefined)[] = []
  nameFrom(factories, 2)
  await vi.waitFor(() => expect(nameFrom(factories, 1)).toBe('宜兴'))
  // The loader stays the same function, so a list kept from the first user would lack id 2.
  token = 'two'
  answers.factories = [{ id: 2, name: '唐山' }]
  watchEffect(() => shown.push(nameFrom(factories, 2)))
  await vi.waitFor(() => expect(shown.at(-1)).toBe('唐山'))
})
