/*
 * Sets up a shell with some of the functions and checks which ones the modules then export.
 */
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => delete window.nativeDevice)

test('the functions of a native shell replace those of the browser', async () => {
  window.nativeDevice = {
    systemInfo: () => ({ platform: 'android', brand: 'HUAWEI', appVersion: '1.6.5' }),
    scan: async () => 'code',
  }
  // `ability` chooses while a module loads, so the modules must load afresh after the shell is
  // set.
  vi.resetModules()
  const { openSettings, systemInfo } = await import('./system')
  const { scan } = await import('./scan')
  expect(systemInfo().brand).toBe('HUAWEI')
  expect(openSettings()).toBe(false)
  expect(await scan()).toBe('code')
})
