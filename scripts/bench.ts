/**
 * Measures sizes and response times: `npm run bench [-- first-load]`. Each file in `bench/` exports a function
 * `measure`, whose results are printed. A value above its limit fails the run.
 */
import { readdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { type Browser, chromium, type Page } from '@playwright/test'
import { dashboardFolder } from '../backend/dashboard-files'
import { LocalBackend } from '../backend/server'
import { type Account, signIn } from '../tests/sign-in'
import { browserOptions } from './chromium.mjs'
import './build.mjs'

export interface Bench {
  browser: Browser
  /** Serves the built dashboard. */
  backend: LocalBackend
  /** Opens a path of the dashboard as a signed-in user, with an empty browser cache. */
  openPage: (path: string, account?: Account) => Promise<Page>
}

export interface Measurement {
  name: string
  value: number
  unit: string
  limit?: number
  /** Printed below the value. */
  details?: string[]
}

const VIEWPORT = { width: 1360, height: 860 }
const folder = join(import.meta.dirname, 'bench')
const requestedNames = process.argv.slice(2)
const files = (await readdir(folder)).filter(
  (file) => requestedNames.length === 0 || requestedNames.includes(basename(file, '.ts')),
)

const browser = await chromium.launch(browserOptions())
try {
  for (const file of files) {
    const backend = await LocalBackend.start({ dashboard: dashboardFolder })
    const openPage: Bench['openPage'] = async (path, account = 'owner') => {
      const page = await browser.newPage({ baseURL: backend.url, locale: 'en-US', viewport: VIEWPORT })
      await signIn(page, backend, account)
      await page.goto(path)
      return page
    }
    const { measure } = await import(pathToFileURL(join(folder, file)).href)
    for (const one of (await measure({ browser, backend, openPage })) as Measurement[]) report(one)
    await backend.stop()
  }
} finally {
  await browser.close()
}

function report({ name, value, unit, limit, details = [] }: Measurement) {
  const isOver = limit !== undefined && value > limit
  const verdict = limit === undefined ? '' : ` (limit ${round(limit)} ${unit}${isOver ? ', EXCEEDED' : ''})`
  console.log(`${name}: ${round(value)} ${unit}${verdict}`)
  for (const line of details) console.log(`  ${line}`)
  if (isOver) process.exitCode = 1
}

function round(value: number): string {
  return value.toLocaleString('en-US', { maximumFractionDigits: 1 })
}
