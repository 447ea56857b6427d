/**
 * Takes screenshots of screens as a signed-in user sees them: `npm run look -- /overview /agents [--as viewer] [--vi]`.
 * There are four of each screen: light, dark, narrow (1024 px) and phone. Prints the paths of the files, and errors of
 * the page. The path `kit` is the page of all UI controls. `--only phone,narrow` takes only these screenshots, and
 * `--full` takes the whole length of the screen.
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
    await page.goto(path === 'kit' && kit ? kit.url : path)
    await settle(page)
    if (values.full) await showWhole(page)
    const name = path.replaceAll(/[^\w]+/g, '-').replace(/^-/, '') || 'start'
    const file = join(folder, `${name}${values.vi ? '-vi' : ''}-${look}.png`)
    await page.screenshot({ path: file, fullPage: values.full })
    console.log(file)
  }
  await context.close()
}
await browser.close()
await backend.stop()
await kit?.close()

/** Waits until no loading state is visible. */
async function settle(page: Page) {
  await page.waitForTimeout(500)
  // One part of the screen may start to load after another one has finished, so a single check isn't enough.
  for (let quiet = 0, tries = 0; quiet < 2 && tries < 20; tries += 1) {
    await page.waitForTimeout(400)
    const isLoading = await page.evaluate(
      () => !document.querySelector('main, form') || !!document.querySelector('.animate-pulse'),
    )
    quiet = isLoading ? 0 : quiet + 1
  }
}

/** Makes the viewport as high as the content, because the screen scrolls in an element of its own. */
async function showWhole(page: Page) {
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  const hidden = await page.evaluate(() => {
    const main = document.querySelector('#content')
    return main ? main.scrollHeight - main.clientHeight : 0
  })
  await page.setViewportSize({ width, height: height + hidden })
  await page.waitForTimeout(200)
}
