import { gzipSync } from 'node:zlib'
import type { Page, Response } from '@playwright/test'
import type { Bench, Measurement } from '../bench'

/** Measures the compressed size of the scripts that a first visit of the dashboard and of the web chat loads. */
export async function measure({ browser, backend }: Bench): Promise<Measurement[]> {
  const page = await browser.newPage({ baseURL: backend.url, locale: 'en-US' })
  const scripts = weigh(page, (response) => /javascript/.test(response.headers()['content-type'] ?? ''))
  await page.goto('/')
  await page.getByLabel('E-mail address').fill('viewer@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('heading', { level: 1, name: 'Dashboard' }).waitFor()
  await page.waitForLoadState('networkidle')
  const dashboard = await scripts('JavaScript up to the first screen after sign-in', 210)
  await page.close()

  const shop = await browser.newPage({ baseURL: backend.url })
  const widget = weigh(shop, (response) => new URL(response.url()).pathname.startsWith('/webchat-'))
  await shop.goto('/sample-shop')
  await shop.frameLocator('iframe').locator('textarea:enabled').waitFor({ state: 'attached' })
  const webchat = await widget("The web chat on a customer's page", 16)
  await shop.close()
  return [dashboard, webchat]
}

/** Adds up the files that a page loads, including preloaded ones, until the returned function is called. */
function weigh(page: Page, isCounted: (response: Response) => boolean) {
  const sizes = new Map<string, Promise<number>>()
  page.on('response', (response) => {
    if (!isCounted(response)) return
    const size = response.body().then((body) => gzipSync(body).length / 1000)
    sizes.set(new URL(response.url()).pathname, size)
  })
  return async (name: string, limit: number): Promise<Measurement> => {
    const files = await Promise.all([...sizes].map(async ([path, size]) => ({ path, size: await size })))
    files.sort((a, b) => b.size - a.size)
    return {
      name,
      value: files.reduce((sum, { size }) => sum + size, 0),
      unit: 'kB',
      limit,
      details: files.slice(0, 80).map(({ path, size }) => `${size.toFixed(1).padStart(6)} kB  ${path}`),
    }
  }
}
