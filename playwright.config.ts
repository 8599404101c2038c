import { defineConfig } from '@playwright/test'
import { findChromium } from './tests/chromium'

// The company's day: server, tests and phones agree on what today is, wherever and whenever they run.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  workers: '75%', // a road waits more than it computes
  timeout: 120_000,
  expect: { timeout: 10_000 },
  reporter: process.env.CI ? 'dot' : 'list',
  use: {
    actionTimeout: 10_000, // a missing button names its line at once
    contextOptions: { reducedMotion: 'reduce' },
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    launchOptions: { executablePath: findChromium() },
    trace: process.env.TRACE ? 'retain-on-failure' : 'off', // it takes as long as the roads themselves
    screenshot: 'only-on-failure',
  },
})
