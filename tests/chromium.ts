import { execFileSync, execSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

// The one without a window starts and runs quicker.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

function find(): string | undefined {
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(existsSync)
  return onPath ?? [chromium.executablePath()].find(existsSync)
}

/** The browser for the roads: the one that CHROMIUM names, one on the PATH, else one installed now. */
export function findChromium(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const found = find()
  if (found) return found
  const ways = [
    // Fonts too: without them Chinese texts are boxes.
    ['apt-get update && apt-get install -y chromium-headless-shell fonts-noto-cjk', 'apt-get'],
    ['apt-get install -y chromium fonts-noto-cjk', 'apt-get'],
    ['npx playwright install chromium', 'npx'],
  ] as const
  for (const [command, tool] of ways) {
    try {
      execFileSync(tool, ['--version'], { stdio: 'ignore' })
      console.log(`No Chromium found: ${command}`)
      execSync(command, { stdio: ['ignore', 'ignore', 'inherit'] })
      const installed = find()
      if (installed) return installed
    } catch {
      // The next way may work.
    }
  }
  throw new Error(
    'The browser tests need Chromium, and it could not be installed. Install it, or set CHROMIUM to its full path.',
  )
}
