import type { Locator } from '@playwright/test'
import { productPath, ROUTES } from '../app/renderer/foundation/routes'
import { agents } from '../backend/areas/agents'
import { apiKeys } from '../backend/areas/api-keys'
import { pairing } from '../backend/areas/pairing'
import { products } from '../backend/areas/products'
import { expect, test } from './app'

const NAME = 'Cà_phê_sữa_đá_'.repeat(9)

async function boxOf(part: Locator) {
  await expect(part).toBeVisible()
  return (await part.boundingBox()) ?? { x: Number.NaN, width: Number.NaN, height: Number.NaN }
}

test("a long name without spaces covers no other text, and doesn't enlarge its row or menu", async ({
  page,
  backend,
}) => {
  Object.assign(backend.stateOf(apiKeys).keys[0] ?? {}, { name: NAME })
  const peer = `group:zalo:${NAME}`
  Object.assign(backend.stateOf(pairing).paired[0] ?? {}, { sender_id: peer, paired_by: peer })
  for (const path of [ROUTES.API_KEYS, ROUTES.NODES]) {
    await page.goto(path)
    expect((await boxOf(page.getByRole('row').filter({ hasText: NAME }))).height, path).toBeLessThan(110)
  }

  Object.assign(backend.stateOf(agents).agents[0] ?? {}, { display_name: NAME })
  await page.goto(ROUTES.USAGE)
  await page.getByRole('combobox', { name: 'AI Assistant' }).click()
  const option = page.getByRole('option', { name: NAME })
  expect((await boxOf(option)).width).toBeLessThan(520)
  expect(await option.evaluate((one) => one.scrollWidth - one.clientWidth)).toBe(0)

  await page.setViewportSize({ width: 390, height: 844 })
  Object.assign(backend.stateOf(products).products.find(({ id }) => id === 'cf-dua') ?? {}, { name: NAME })
  await page.goto(productPath('cf-dua'))
  const title = await boxOf(page.getByRole('dialog').getByRole('heading', { name: NAME }))
  const closeIcon = await boxOf(page.getByRole('button', { name: 'Close' }).locator('svg'))
  expect(title.x + title.width).toBeLessThanOrEqual(closeIcon.x)

  await page.goto(ROUTES.CHAT)
  await page.getByRole('button', { name: 'Open sessions' }).click()
  await page.getByRole('combobox', { name: 'Filter by AI assistant' }).click()
  // The label beside the name stays on one line.
  expect((await boxOf(page.getByRole('option', { name: NAME }).getByText('default'))).height).toBeLessThan(20)
})
