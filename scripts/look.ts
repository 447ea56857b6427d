/**
 * Takes pictures of screens as a signed-in member sees them: `npm run look -- /overview /agents [--as viewer] [--vi]`.
 * Each path gives build/look/<name>-light.png, -dark.png, -narrow.png (1024 px) and -phone.png; errors of the page are
 * printed. `kit` stands for the page of all controls. `--only phone,narrow` takes some of the looks, `--full` the whole
 * length of the screen.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium, type Page } from '@playwright/test'
import { dashboardFolder } from '../backend/dashboard-files'
import { LocalBackend } from '../backend/server'
import { type Account, signIn } from '../tests/sign-in'
import { browserOptions } from './chromium.mjs'
import { serveKit } from './kit'
import './build.mjs'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'owner' },
    vi: { type: 'boolean', default: false },
    only: { type: 'string' },
    full: { type: 'boolean', default: false },
  },
})
const LOOKS = {
  light: { colorScheme: 'light', viewport: { width: 1360, height: 860 } },
  dark: { colorScheme: 'dark', viewport: { width: 1360, height: 860 } },
  narrow: { colorScheme: 'light', viewport: { width: 1024, height: 768 } },
  phone: { colorScheme: 'light', viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true },
} as const

const folder = join(process.env.BUILD_DIR ?? 'build', 'look')
mkdirSync(folder, { recursive: true })
const kit = positionals.includes('kit') ? await serveKit() : undefined
const backend = await LocalBackend.start({ dashboard: dashboardFolder })
const browser = await chromium.launch(browserOptions())
for (const [look, options] of Object.entries(LOOKS)) {
  if (values.only && !values.only.split(',').includes(look)) continue
  const context = await browser.newContext({ ...options, locale: values.vi ? 'vi-VN' : 'en-US', baseURL: backend.url })
  const page = await context.newPage()
  page.on('pageerror', (error) => console.log(`${look}: ${error.message}`))
  page.on('console', (message) => message.type() === 'error' && console.log(`${look}: ${message.text()}`))
  if (values.as !== 'nobody') await signIn(page, backend, values.as as Account)
  for (const path of positionals) {
    await page.goto(path === 'kit' && kit ? kit.address : path)
    await settle(page)
    if (values.full) await showWhole(page)
    const name = path.replaceAll(/[^\w]+/g, '-').replace(/^-/, '') || 'start'
    await page.screenshot({ path: join(folder, `${name}-${look}.png`), fullPage: values.full })
  }
  await context.close()
}
await browser.close()
await backend.stop()
await kit?.close()

/** Waits until nothing loads any more, as far as one can see. */
async function settle(page: Page) {
  await page.waitForTimeout(500)
  // On a busy machine, what a part loads may begin only after another part has come.
  for (let quiet = 0, tries = 0; quiet < 2 && tries < 20; tries += 1) {
    await page.waitForTimeout(400)
    const isLoading = await page.evaluate(
      () => !document.querySelector('main, form') || !!document.querySelector('.animate-pulse'),
    )
    quiet = isLoading ? 0 : quiet + 1
  }
}

/** The screen scrolls within the window, so the window takes its height. */
async function showWhole(page: Page) {
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  const hidden = await page.evaluate(() => {
    const main = document.querySelector('#content')
    return main ? main.scrollHeight - main.clientHeight : 0
  })
  await page.setViewportSize({ width, height: height + hidden })
  await page.waitForTimeout(200)
}
