/**
 * Takes pictures of screens as a signed-in member sees them: `npm run look -- /overview /agents [--as viewer] [--vi]`.
 * Each path gives build/look/<name>-light.png, -dark.png and -phone.png; errors of the page are printed.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import { dashboardFolder } from '../backend/dashboard-files'
import { LocalBackend } from '../backend/server'
import { type Account, signIn } from '../tests/sign-in'
import { findChromium } from './chromium.mjs'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { as: { type: 'string', default: 'owner' }, vi: { type: 'boolean', default: false } },
})
const LOOKS = {
  light: { colorScheme: 'light', viewport: { width: 1360, height: 860 } },
  dark: { colorScheme: 'dark', viewport: { width: 1360, height: 860 } },
  phone: { colorScheme: 'light', viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true },
} as const

const folder = join(process.env.BUILD_DIR ?? 'build', 'look')
mkdirSync(folder, { recursive: true })
const backend = await LocalBackend.start({ dashboard: dashboardFolder })
const browser = await chromium.launch({ executablePath: findChromium() })
for (const [look, options] of Object.entries(LOOKS)) {
  const context = await browser.newContext({ ...options, locale: values.vi ? 'vi-VN' : 'en-US', baseURL: backend.url })
  const page = await context.newPage()
  page.on('pageerror', (error) => console.log(`${look}: ${error.message}`))
  page.on('console', (message) => message.type() === 'error' && console.log(`${look}: ${message.text()}`))
  if (values.as !== 'nobody') await signIn(page, backend, values.as as Account)
  for (const path of positionals) {
    await page.goto(path)
    await page.waitForTimeout(1500)
    const name = path.split('?')[0]?.replaceAll('/', '-').slice(1) || 'start'
    await page.screenshot({ path: join(folder, `${name}-${look}.png`) })
  }
}
await browser.close()
await backend.stop()
