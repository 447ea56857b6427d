import type { Locator, Page } from '@playwright/test'
import { careCampaignPath } from '../app/renderer/foundation/routes'
import { chat } from '../backend/areas/chat'
import { storage } from '../backend/areas/storage'
import { expect, settled, test } from './app'
import { CARE, field } from './conversation'

const button = (place: Page | Locator, name: string | RegExp) => place.getByRole('button', { name, exact: true })

/** As a hand does it: the page has drawn what the first click changed before the second one comes. */
async function doubleClick(page: Page, target: Locator) {
  await target.hover()
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount })
    await page.mouse.up({ clickCount })
    await page.waitForTimeout(120)
  }
}

test('"Send" and "Stop" take each other\'s place, but not each other\'s click', async ({ page, backend }) => {
  backend.stateOf(chat).pace = 1
  const calls = (method: string) => backend.steering.calls(method).length
  await page.goto(CARE)
  await field(page).fill('go on forever')
  await doubleClick(page, button(page, 'Send message'))
  await expect(page.getByText('3 cups', { exact: true })).toBeVisible()
  expect(calls('chat.abort')).toBe(0)

  await field(page).fill('half a thou')
  await doubleClick(page, button(page, 'Stop generation'))
  await expect(page.getByText('Ready')).toBeVisible()
  await settled(page)
  await expect(field(page)).toHaveText('half a thou')
  expect([calls('chat.send'), calls('chat.abort')]).toEqual([1, 1])
})

/** Each opens some things of a kind, and gives the buttons that take them away. */
const REMOVALS: Record<string, (page: Page) => Promise<Locator>> = {
  'the chips of a field': async (page) => {
    await page.goto('/customers')
    await button(page, 'Create customer').click()
    await page.getByRole('textbox', { name: 'Tags' }).fill('vip,vip,sỉ,')
    return button(page, /^Remove: /)
  },
  'the numbers of a customer': async (page) => {
    await page.goto('/customers')
    await button(page, 'Create customer').click()
    for (const number of [0, 1, 2, 3]) {
      if (number) await button(page, 'Add phone number').click()
      await page.getByRole('textbox', { name: 'Phone number' }).nth(number).fill(`090${number}`)
    }
    return button(page, /^Remove phone/)
  },
  'messages of a care sequence': async (page) => {
    await page.goto(careCampaignPath('care-quote'))
    return button(page, 'Delete this message')
  },
}

for (const [what, open] of Object.entries(REMOVALS))
  test(`a double click removes one of ${what}, as does a key held down`, async ({ page }) => {
    const all = await open(page)
    await expect(all.first()).toBeVisible()
    const count = await all.count()
    expect(count).toBeGreaterThan(2)
    await doubleClick(page, all.first())
    await expect(all).toHaveCount(count - 1)
    await all.first().focus()
    for (const _ of 'held') await page.keyboard.down('Enter')
    await page.keyboard.up('Enter')
    await expect(all).toHaveCount(count - 2)
  })

test('a double click leaves open what its first half has opened', async ({ page }) => {
  await page.goto('/storage')
  const folder = button(page, 'agents')
  const wasOpen = await folder.getAttribute('aria-expanded')
  await doubleClick(page, folder)
  await expect(folder).toHaveAttribute('aria-expanded', wasOpen === 'true' ? 'false' : 'true')
  await doubleClick(page, page.getByRole('button', { name: /^Account menu/ }))
  await expect(page.getByRole('menu')).toBeVisible()
})

test('a closed list takes no letters where its choice is sent at once', async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  const status = page.getByRole('combobox', { name: 'Change Status' })
  await status.focus()
  await page.keyboard.type('CA-PHE-01')
  await page.keyboard.press('Enter')
  await settled(page)
  await expect(status).toHaveText('New')
  expect(backend.steering.calls('PATCH /v1/orders/:id')).toHaveLength(0)
  // The open one does, and in a form the closed one as well.
  await page.keyboard.type('ca')
  await expect(page.getByRole('option', { name: 'Cancelled' })).toHaveAttribute('data-highlighted')
  await page.goto('/customers')
  await button(page, 'Create customer').click()
  await page.getByRole('combobox', { name: 'Gender' }).focus()
  await settled(page)
  await page.keyboard.type('fe')
  await expect(page.getByRole('combobox', { name: 'Gender' })).toHaveText('Female')
})

test('a file dropped on a file goes into its folder, and a slip of the hand moves nothing', async ({
  page,
  backend,
}) => {
  await page.goto('/storage')
  const moved = () => backend.steering.calls('PUT /v1/storage/move').map(({ params }) => params)
  const box = async (name: string) => {
    const found = await page.getByRole('button', { name: new RegExp(`^${name}( |$)`) }).boundingBox()
    if (!found) throw new Error(`${name} is not on screen`)
    return found
  }
  const drag = async (name: string, onto: string) => {
    const [from, to] = [await box(name), await box(onto)]
    await page.mouse.move(from.x + 60, from.y + 10)
    await page.mouse.down()
    await page.mouse.move(to.x + 70, to.y + 14, { steps: 5 })
    await page.mouse.up()
    await settled(page)
  }
  await expect(page.getByText('prices.csv')).toBeVisible()
  for (const slip of ['prices.csv', 'reports', 'handbook.md']) await drag(slip, slip)
  expect(moved()).toEqual([])
  await drag('shop.json', 'prices.csv')
  await expect.poll(() => [...backend.stateOf(storage).keys()]).toContain('reports/shop.json')
})

/** Each opens a text field, in which Enter or Escape would do something. */
const KEYS: Record<string, (page: Page) => Promise<Locator>> = {
  'the name of a conversation': async (page) => {
    await page.goto(CARE)
    await button(page, 'Edit chat title').click()
    return page.getByPlaceholder('Untitled Chat')
  },
  'the chips of a window': async (page) => {
    await page.goto('/customers')
    await button(page, 'Create customer').click()
    return page.getByRole('textbox', { name: 'Tags' })
  },
  'a search': async (page) => {
    await page.goto('/storage')
    return page.getByRole('searchbox')
  },
}

for (const [what, open] of Object.entries(KEYS))
  test(`the keys of an input method do nothing else in ${what}`, async ({ page }) => {
    const text = await open(page)
    await text.fill('')
    const keys = await page.context().newCDPSession(page)
    for (const key of ['Enter', 'Escape']) {
      await keys.send('Input.imeSetComposition', { text: 'việ', selectionStart: 3, selectionEnd: 3 })
      // The input method has taken the key, and only its code tells so.
      await keys.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key, windowsVirtualKeyCode: 229 })
      await settled(page)
      await expect(text).toBeFocused()
      await expect(text).toHaveValue('việ')
    }
  })
