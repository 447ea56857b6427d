import { gzipSync } from 'node:zlib'
import type { Bench, Measurement } from '../bench'

/**
 * The JavaScript that a new visitor has loaded when the first screen after sign-in stands, compressed as a server
 * sends it: every script the browser asked for, preloaded ones included.
 */
export async function measure({ browser, backend }: Bench): Promise<Measurement[]> {
  const page = await browser.newPage({ baseURL: backend.url, locale: 'en-US' })
  const sizes = new Map<string, Promise<number>>()
  page.on('response', (response) => {
    const { pathname } = new URL(response.url())
    if (!/javascript/.test(response.headers()['content-type'] ?? '')) return
    sizes.set(
      pathname,
      response.body().then((body) => gzipSync(body).length / 1000),
    )
  })

  await page.goto('/')
  await page.getByLabel('E-mail address').fill('viewer@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('main').getByRole('heading', { level: 1 }).waitFor()
  await page.waitForLoadState('networkidle')

  const scripts = await Promise.all([...sizes].map(async ([name, size]) => ({ name, size: await size })))
  await page.close()
  scripts.sort((a, b) => b.size - a.size)
  return [
    {
      name: 'JavaScript up to the first screen after sign-in',
      value: scripts.reduce((sum, { size }) => sum + size, 0),
      unit: 'kB',
      limit: 200,
      details: scripts.slice(0, 8).map(({ name, size }) => `${size.toFixed(1).padStart(6)} kB  ${name}`),
    },
  ]
}
