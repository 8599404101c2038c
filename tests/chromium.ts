import { execFileSync, execSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

// The first one has no window, so it starts and runs faster.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

function findInstalled(): string | undefined {
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(existsSync)
  return onPath ?? [chromium.executablePath()].find(existsSync)
}

/** The browser for the tests: the path in CHROMIUM, one on the PATH, or one that is installed now. */
export function findChromium(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const path = findInstalled()
  if (path) return path
  const commands = [
    // The fonts are for Chinese texts.
    ['apt-get update && apt-get install -y chromium-headless-shell fonts-noto-cjk', 'apt-get'],
    ['apt-get install -y chromium fonts-noto-cjk', 'apt-get'],
    ['npx playwright install chromium', 'npx'],
  ] as const
  for (const [command, tool] of commands) {
    try {
      execFileSync(tool, ['--version'], { stdio: 'ignore' })
      console.log(`No Chromium found: ${command}`)
      execSync(command, { stdio: ['ignore', 'ignore', 'inherit'] })
      const installed = findInstalled()
      if (installed) return installed
    } catch {
      // The next command may work.
    }
  }
  throw new Error(
    'The browser tests need Chromium, and it could not be installed. Install it, or set CHROMIUM to its full path.',
  )
}
