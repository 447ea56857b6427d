import type { Locator, Page } from '@playwright/test'
import { longestResponse } from '../../tests/main-thread'
import type { Bench, Measurement } from '../bench'

const LIMIT = 200
const ROUNDS = 2
/** Slows down the CPU to that of an older laptop. The effect is smaller on a busy machine. */
const CPU_SLOWDOWN = 4

type Find = (page: Page) => Locator

/**
 * The most frequent clicks, and those that render most. Each one is measured on a fresh page, after the clicks that
 * lead to it.
 */
const CLICKS: [name: string, path: string, ...clicks: Find[]][] = [
  ['the account menu, which renders little', '/overview', button(/^Account menu/)],
  ['another screen', '/overview', (page) => page.getByRole('link', { name: 'Orders', exact: true })],
  ['a new conversation with an agent', '/chat', button('Barista Guide')],
  [
    'a conversation of the inbox',
    '/customer-inbox',
    (page) => page.getByRole('region', { name: 'Conversations' }).getByRole('button', { name: /^Emma Carter/ }),
  ],
  ['a customer', '/customers', (page) => page.getByRole('row').getByRole('link')],
  ['a new customer', '/customers', button('Create customer')],
  ['"Edit" of a customer', '/customers', (page) => page.getByRole('row').getByRole('link'), button('Edit')],
  ['a new order', '/orders', (page) => page.getByRole('link', { name: /Create Order/ })],
  ['a product', '/product-catalog', (page) => page.getByRole('row').getByRole('button')],
  ['a new product', '/product-catalog', button('New product')],
  ['an agent', '/agents', button(/^Open .*Order Desk/)],
  ['a new agent', '/agents', button('Create AI assistant')],
  ['a new channel', '/channels', button('Add Internal Channel')],
  ['a new hook', '/hooks', button('Create hook')],
  ['a new credential', '/cli-credentials', button('Add Credential')],
  ['the grants of a credential', '/cli-credentials', button(/Grants/)],
  ['a new job', '/cron', button('New Scheduled Task')],
  ['"Fixed schedule" of a new job', '/cron', button('New Scheduled Task'), button('Fixed schedule')],
  ['another range of usage', '/usage', button('30 days')],
  ['a filter of usage', '/usage', button(/^atlas-small: /)],
  ['"Errors" of traces', '/traces', (page) => page.getByRole('tab', { name: /^Errors/ })],
  ['a trace', '/traces', (page) => page.getByRole('row').getByRole('button', { name: 'Store Operations' })],
]

function button(name: string | RegExp): Find {
  return (page) => page.getByRole('button', { name })
}

/** Measures how long the page takes to respond to each click. */
export async function measure({ openPage }: Bench): Promise<Measurement[]> {
  const page = await openPage('/overview')
  const times: { name: string; time: number }[] = []
  for (const [name, path, ...clicks] of CLICKS) {
    const rounds: number[] = []
    for (let round = 0; round < ROUNDS; round += 1) {
      await page.goto(path)
      for (const find of clicks.slice(0, -1)) await find(page).first().click()
      const last = clicks.at(-1)
      if (last) rounds.push(await measureClick(page, last(page).first()))
    }
    times.push({ name, time: Math.min(...rounds) })
  }
  times.sort((one, other) => other.time - one.time)
  return [
    {
      name: `Slowest response to a click, CPU slowed ${CPU_SLOWDOWN} times`,
      value: times[0]?.time ?? 0,
      unit: 'ms',
      limit: LIMIT,
      details: times.map(({ name, time }) => `${time.toFixed(0).padStart(4)} ms: ${name}`),
    },
  ]
}

async function measureClick(page: Page, target: Locator): Promise<number> {
  const browser = await page.context().newCDPSession(page)
  await target.waitFor()
  await page.waitForLoadState('networkidle')
  const time = await longestResponse(page, async () => {
    await browser.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
    await target.click()
    // Waits until the data for the click is loaded and rendered.
    await page.waitForTimeout(800)
    await browser.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  })
  await browser.detach()
  return time
}
