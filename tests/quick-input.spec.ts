import type { Locator, Page } from '@playwright/test'
import {
  agentPath,
  careCampaignPath,
  channelPath,
  customerPath,
  inboxPath,
  ROUTES,
} from '../app/renderer/foundation/routes'
import { aiData } from '../backend/areas/ai-data'
import { care } from '../backend/areas/care'
import { channels } from '../backend/areas/channels'
import { chat } from '../backend/areas/chat'
import { customers } from '../backend/areas/customers'
import { hooks } from '../backend/areas/hooks'
import { orders } from '../backend/areas/orders'
import { products } from '../backend/areas/products'
import { skills } from '../backend/areas/skills'
import { storage } from '../backend/areas/storage'
import { customerId } from '../backend/samples/customers'
import type { LocalBackend } from '../backend/server'
import { expect, settled, test } from './app'
import { CARE, messageField } from './conversation'
import { fillWorkspace } from './large-workspace'

const button = (place: Page | Locator, name: string | RegExp) => place.getByRole('button', { name, exact: true })

/** Clicks twice like a user does: the page renders the result of the first click before the second one. */
async function doubleClick(page: Page, target: Locator) {
  await target.hover()
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount })
    await page.mouse.up({ clickCount })
    await page.waitForTimeout(120)
  }
}

test('"Send" and "Stop" replace each other, but don\'t receive each other\'s click', async ({ page, backend }) => {
  backend.stateOf(chat).pace = 1
  const countRequests = (method: string) => backend.faults.requests(method).length
  await page.goto(CARE)
  await messageField(page).fill('go on forever')
  await doubleClick(page, button(page, 'Send message'))
  await expect(page.getByText('3 cups', { exact: true })).toBeVisible()
  expect(countRequests('chat.abort')).toBe(0)

  await messageField(page).fill('half a thou')
  await doubleClick(page, button(page, 'Stop generation'))
  await expect(page.getByText('Ready')).toBeVisible()
  await settled(page)
  await expect(messageField(page)).toHaveText('half a thou')
  expect([countRequests('chat.send'), countRequests('chat.abort')]).toEqual([1, 1])
})

/** Each opens a list of removable items, and returns the buttons that remove them. */
const REMOVALS: Record<string, (page: Page) => Promise<Locator>> = {
  'the tags of a customer': async (page) => {
    await page.goto('/customers')
    await button(page, 'Create customer').click()
    await page.getByRole('textbox', { name: 'Tags' }).fill('vip,vip,sỉ,')
    return button(page, /^Remove: /)
  },
  'the phone numbers of a customer': async (page) => {
    await page.goto('/customers')
    await button(page, 'Create customer').click()
    for (const number of [0, 1, 2, 3, 4]) {
      if (number) await button(page, 'Add phone number').click()
      await page.getByRole('textbox', { name: 'Phone number' }).nth(number).fill(`090${number}`)
    }
    return button(page, /^Remove phone/)
  },
  'the messages of a care sequence': async (page) => {
    await page.goto(careCampaignPath('care-quote'))
    return button(page, 'Delete this message')
  },
  'the lines of an order': async (page) => {
    await page.goto('/orders')
    await page.getByRole('row').nth(3).getByRole('link', { name: 'Edit Order' }).click()
    return button(page, 'Remove')
  },
}

for (const [name, open] of Object.entries(REMOVALS))
  test(`a double click or a held key removes only one of ${name}, and the next click another one`, async ({ page }) => {
    const all = await open(page)
    await expect(all.first()).toBeVisible()
    const count = await all.count()
    expect(count).toBeGreaterThan(2)
    await doubleClick(page, all.first())
    await expect(all).toHaveCount(count - 1)
    // This click comes soon after the double click, but isn't part of it.
    await page.mouse.down()
    await page.mouse.up()
    await expect(all).toHaveCount(count - 2)
    await all.first().focus()
    for (const _ of 'held') await page.keyboard.down('Enter')
    await page.keyboard.up('Enter')
    await expect(all).toHaveCount(count - 3)
  })

test("a double click doesn't close again what its first click has opened", async ({ page }) => {
  await page.goto('/storage')
  const folder = button(page, 'agents')
  const wasOpen = await folder.getAttribute('aria-expanded')
  await doubleClick(page, folder)
  await expect(folder).toHaveAttribute('aria-expanded', wasOpen === 'true' ? 'false' : 'true')
  await doubleClick(page, page.getByRole('button', { name: /^Account menu/ }))
  await expect(page.getByRole('menu')).toBeVisible()
})

test.describe(() => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test("a second tap doesn't hit the row that has moved under the finger", async ({ page, backend }) => {
    const deleted = () => backend.faults.requests('POST /v1/product-catalog/products/:id/purge').length
    await page.goto('/product-catalog')
    await button(page, 'Trash').tap()
    const bins = button(page, 'Purge permanently')
    await expect(bins.nth(1)).toBeVisible()
    const count = await bins.count()
    const { x = 0, y = 0 } = (await bins.first().boundingBox()) ?? {}
    const tap = () => page.touchscreen.tap(x + 9, y + 9)
    await tap()
    await page.waitForTimeout(300)
    await expect(bins).toHaveCount(count - 1)
    await tap()
    await settled(page)
    expect(deleted()).toBe(1)
    // A later tap is intentional.
    await page.waitForTimeout(800)
    await tap()
    await expect.poll(deleted).toBe(2)
  })

  test("a second tap doesn't hit the next row either when a slow response removes the first one", async ({
    page,
    backend,
  }) => {
    const RESTORE = 'POST /v1/product-catalog/products/:id/restore'
    await page.goto('/product-catalog')
    await button(page, 'Trash').tap()
    const restore = button(page, 'Restore')
    await expect(restore.nth(1)).toBeVisible()
    const count = await restore.count()
    const { x = 0, y = 0 } = (await restore.first().boundingBox()) ?? {}
    const release = backend.faults.hold(RESTORE)
    await page.touchscreen.tap(x + 9, y + 9)
    await page.waitForTimeout(1000)
    await release()
    await expect(restore).toHaveCount(count - 1)
    await page.touchscreen.tap(x + 9, y + 9)
    await settled(page)
    expect(backend.faults.requests(RESTORE)).toHaveLength(1)
  })
})

test("letters don't change a closed select whose value is saved immediately", async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  const status = page.getByRole('combobox', { name: 'Change Status' })
  await status.focus()
  await page.keyboard.type('CA-PHE-01')
  await page.keyboard.press('Enter')
  await settled(page)
  await expect(status).toHaveText('New')
  expect(backend.faults.requests('PATCH /v1/orders/:id')).toHaveLength(0)
  // They do select an option in an open list, or in the closed select of a form.
  await page.keyboard.type('ca')
  await expect(page.getByRole('option', { name: 'Cancelled' })).toHaveAttribute('data-highlighted')
  await page.goto('/customers')
  await button(page, 'Create customer').click()
  await page.getByRole('combobox', { name: 'Gender' }).focus()
  await settled(page)
  await page.keyboard.type('fe')
  await expect(page.getByRole('combobox', { name: 'Gender' })).toHaveText('Female')
})

test('a file dropped on another one moves into its folder, and a slight slip moves nothing', async ({
  page,
  backend,
}) => {
  await page.goto('/storage')
  const moved = () => backend.faults.requests('PUT /v1/storage/move').map(({ params }) => params)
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
  // Such a slip counts as a click, which closes the folder and opens it again.
  for (const slip of ['prices.csv', 'reports', 'reports', 'handbook.md']) await drag(slip, slip)
  expect(moved()).toEqual([])
  await drag('shop.json', 'prices.csv')
  await expect.poll(() => [...backend.stateOf(storage).keys()]).toContain('reports/shop.json')
})

/** Each opens a text field in which Enter or Escape has an effect. */
const KEYS: Record<string, (page: Page) => Promise<Locator>> = {
  'the name of a conversation': async (page) => {
    await page.goto(CARE)
    await button(page, 'Edit chat title').click()
    return page.getByPlaceholder('Untitled Chat')
  },
  'the tags in a dialog': async (page) => {
    await page.goto('/customers')
    await button(page, 'Create customer').click()
    return page.getByRole('textbox', { name: 'Tags' })
  },
  'a search': async (page) => {
    await page.goto('/storage')
    return page.getByRole('searchbox')
  },
}

for (const [name, open] of Object.entries(KEYS))
  test(`the Enter and Escape keys of an input method have no other effect in ${name}`, async ({ page }) => {
    const text = await open(page)
    await text.fill('')
    const keys = await page.context().newCDPSession(page)
    for (const key of ['Enter', 'Escape']) {
      await keys.send('Input.imeSetComposition', { text: 'việ', selectionStart: 3, selectionEnd: 3 })
      // The input method handles the key. Only the key code 229 shows that.
      await keys.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key, windowsVirtualKeyCode: 229 })
      await settled(page)
      await expect(text).toBeFocused()
      await expect(text).toHaveValue('việ')
    }
  })

interface Picker {
  open: (page: Page) => Promise<unknown>
  /** The label or the placeholder of the search field. */
  search: string
  /** The label of the select with the results, if it is separate from the search field. */
  list?: string
  request: string
}

const PEOPLE = 'GET /v1/users/search'
const PICKERS: Record<string, Picker> = {
  'the customer of an order': {
    open: (page) => page.goto('/orders/new'),
    search: 'Tìm khách hàng...',
    list: '-- Select Customer --',
    request: 'GET /v1/customers',
  },
  'the product of an order': {
    open: (page) => page.goto('/orders/new'),
    search: 'Tìm sản phẩm...',
    list: '-- Chọn sản phẩm --',
    request: 'GET /v1/product-catalog/products',
  },
  'the customer of a conversation': {
    async open(page) {
      await page.goto(inboxPath('talk-wedding'))
      await button(page, 'Link customer').click()
    },
    search: 'Search by name, email or phone...',
    list: 'Customer',
    request: 'GET /v1/customers',
  },
  'the staff of a customer': {
    async open(page) {
      await page.goto(customerPath(customerId(0)))
      await page.getByRole('combobox', { name: 'Assigned staff' }).click()
    },
    search: 'Search...',
    request: PEOPLE,
  },
  'the user of a permission': {
    async open(page) {
      await page.goto(agentPath('agent-reports'))
      await page.getByRole('tab', { name: 'Permissions' }).click()
    },
    search: 'User',
    request: PEOPLE,
  },
  'the users of a channel': {
    open: (page) => page.goto(`${channelPath('channel-lotus-club')}?advanced=1`),
    search: 'Allowed Users',
    request: PEOPLE,
  },
}

for (const [name, { open, search, list, request }] of Object.entries(PICKERS))
  test(`a search for ${name} doesn't offer the results of the previous one`, async ({ page, backend }) => {
    fillWorkspace(backend)
    await open(page)
    const text = page.getByLabel(search, { exact: true }).or(page.getByPlaceholder(search))
    const show = async () => list && page.getByRole('combobox', { name: list, exact: true }).click()
    const offered = page.getByRole('option', { disabled: false })
    await text.click()
    await show()
    await expect(offered.nth(1)).toBeVisible()
    if (list) await page.keyboard.press('Escape')
    const release = backend.faults.hold(request)
    await text.pressSequentially('an')
    await show()
    await settled(page)
    await expect(offered).toHaveCount(0)
    await release()
    await expect(offered.first()).toBeVisible()
  })

const clickButton = (name: string) => (page: Page) => button(page, name).first().click()
const fill = (page: Page, label: string, text: string) =>
  page.getByLabel(label, { exact: true }).filter({ visible: true }).first().fill(text)
const choose = async (page: Page, field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option, exact: true }).click()
}

interface Pair {
  path: string
  /** Both change the same record. */
  first: (page: Page) => Promise<void>
  second: (page: Page) => Promise<void>
  /** The requests that save them. */
  requests: string[]
  record: (backend: LocalBackend) => object | undefined
  stored: Record<string, unknown>
}

const coconut = (backend: LocalBackend) => backend.stateOf(products).products.find(({ sku }) => sku === 'CF-DUA')
async function noteOnProduct(page: Page) {
  await page.getByRole('tab', { name: 'Notes' }).click()
  await clickButton('Chỉnh sửa')(page)
  await fill(page, 'Ghi chú nội bộ', 'Thaw first')
  await clickButton('Lưu thay đổi')(page)
}

const PAIRS: Record<string, Pair> = {
  'two tabs of a channel': {
    path: channelPath('channel-lotus-club'),
    async first(page) {
      await fill(page, 'Max chat bubbles', '2')
      await clickButton('Save Changes')(page)
    },
    async second(page) {
      await page.getByRole('tab', { name: 'Groups' }).click()
      await page.getByPlaceholder('Chat ID').fill('-200')
      await clickButton('Add Group')(page)
      await clickButton('Save Groups')(page)
    },
    requests: ['PUT /v1/channels/instances/:id'],
    record: (backend) =>
      backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')?.instance,
    stored: { config: { max_chat_bubbles: 2, groups: { '-200': {} } } },
  },
  'a care sequence, switched off and edited': {
    path: ROUTES.CUSTOMER_CARE_CAMPAIGNS,
    first: (page) => page.getByRole('row').nth(1).getByRole('switch').click(),
    async second(page) {
      await page.getByRole('row').nth(1).getByRole('link').first().click()
      await fill(page, 'Purpose description (optional)', 'Cho khách sỉ')
      await clickButton('Save changes')(page)
    },
    requests: ['PUT /v1/customer-care/campaigns/:id'],
    record: (backend) => backend.stateOf(care).campaigns[0],
    stored: { isEnabled: false, description: 'Cho khách sỉ' },
  },
  'a customer, assigned and edited': {
    path: customerPath(customerId(0)),
    first: (page) => choose(page, 'Assigned staff', 'Oscar Operator'),
    async second(page) {
      await clickButton('Edit')(page)
      await fill(page, 'Referral code', 'BANMOI')
      await clickButton('Save')(page)
    },
    requests: ['PUT /v1/customers/:id'],
    record: (backend) => backend.stateOf(customers).customers[0],
    stored: { retail_details: { assigned_user_name: 'Oscar Operator', referral_code: 'BANMOI' } },
  },
  'dataset limits, reset and edited': {
    path: '/ai-data/dataset-suppliers',
    async first(page) {
      await page.getByRole('tab', { name: 'Settings' }).click()
      await fill(page, 'Max datasets per team', '70')
      await clickButton('Save settings')(page)
      await expect(page.getByText('Settings saved')).toBeVisible()
      await clickButton('Reset to defaults')(page)
    },
    async second(page) {
      await fill(page, 'Max query rows', '90')
      await clickButton('Save settings')(page)
    },
    requests: ['DELETE /v1/ai-data/settings'],
    record: (backend) => backend.stateOf(aiData).settings,
    stored: { max_datasets_per_team: 100, max_query_rows: 90 },
  },
  'a skill, made private and edited': {
    path: ROUTES.SKILLS,
    async first(page) {
      await page.getByRole('tab', { name: /^Custom/ }).click()
      await page.getByRole('row').filter({ hasText: 'Allergens' }).getByRole('button', { name: 'public' }).click()
    },
    async second(page) {
      await page.getByRole('row').filter({ hasText: 'Allergens' }).getByRole('button', { name: 'Edit' }).click()
      await fill(page, 'Description', 'Nuts')
      await clickButton('Save')(page)
    },
    requests: ['PUT /v1/skills/:id'],
    record: (backend) => backend.stateOf(skills).skills.find(({ name }) => name === 'Allergens'),
    stored: { visibility: 'private', description: 'Nuts' },
  },
  'a hook, switched off and edited': {
    path: ROUTES.HOOKS,
    first: (page) => page.getByRole('switch').first().click(),
    async second(page) {
      await clickButton('Edit')(page)
      await fill(page, 'Name', 'Stop all')
      await clickButton('Save')(page)
    },
    requests: ['hooks.toggle', 'hooks.update'],
    record: (backend) => backend.stateOf(hooks).hooks[0],
    stored: { enabled: false, name: 'Stop all' },
  },
  'a product, edited and deleted': {
    path: '/product-catalog/cf-dua',
    first: noteOnProduct,
    second: clickButton('Move to Trash'),
    requests: ['PATCH /v1/product-catalog/products/:id'],
    record: coconut,
    stored: { status: 'deleted', retail_details: { note: 'Thaw first' } },
  },
  'two cards of a product': {
    path: '/product-catalog/cf-dua',
    first: noteOnProduct,
    async second(page) {
      await page.getByRole('tab', { name: 'Information' }).click()
      await clickButton('Edit information')(page)
      await fill(page, 'Brand', 'Lotus Bar')
      await clickButton('Save changes')(page)
    },
    requests: ['PATCH /v1/product-catalog/products/:id'],
    record: coconut,
    stored: { brand: 'Lotus Bar', retail_details: { note: 'Thaw first' } },
  },
  'an order, confirmed and edited': {
    path: ROUTES.ORDERS,
    async first(page) {
      await page.getByRole('row').nth(1).getByRole('link').first().click()
      await choose(page, 'Change Status', 'Confirmed')
    },
    async second(page) {
      await page.getByRole('link', { name: 'Edit Order' }).click()
      await fill(page, 'Phone Number *', '0902')
      await clickButton('Save Changes')(page)
    },
    requests: ['PATCH /v1/orders/:id'],
    record: (backend) => backend.stateOf(orders).orders[0],
    stored: { status: 'confirmed', recipient: { recipient_phone: '0902' } },
  },
}

for (const [name, { path, first, second, requests, record, stored }] of Object.entries(PAIRS))
  test(`stores both of two quick changes on a slow connection: ${name}`, async ({ page, backend }) => {
    await page.goto(path)
    let release = () => {}
    const arrival = new Promise<void>((resolve) => {
      release = resolve
    })
    for (const request of requests)
      backend.faults.respond(request, (_: unknown, handle: () => unknown) => arrival.then(handle))
    await first(page)
    await second(page)
    await settled(page)
    release()
    await expect.poll(() => record(backend)).toMatchObject(stored)
    await settled(page)
    expect(record(backend)).toMatchObject(stored)
    await expect(page.getByText(/changed (since|elsewhere)|meanwhile/)).toHaveCount(0)
  })

/** Buttons that restore the stored values: path, request, a field edited before the click, and one edited after it. */
const RESTORE_BUTTONS: [button: string, at: string, call: string, before: string, meanwhile: string, tab?: string][] = [
  ['Refresh', '/tts', 'GET /v1/tts/config', 'Timeout (ms)', 'API Base URL'],
  [
    'Reset to defaults',
    '/ai-data/dataset-suppliers',
    'DELETE /v1/ai-data/settings',
    'Max datasets per team',
    'Max query rows',
    'Settings',
  ],
]

for (const [name, path, request, before, meanwhile, tab] of RESTORE_BUTTONS)
  test(`"${name}" restores the stored values, but keeps what is entered after the click`, async ({ page, backend }) => {
    await page.goto(path)
    if (tab) await page.getByRole('tab', { name: tab }).click()
    const field = (label: string) => page.getByLabel(label, { exact: true })
    const stored = await field(before).inputValue()
    await field(before).fill('77')
    const release = backend.faults.hold(request)
    await clickButton(name)(page)
    await field(meanwhile).fill('55')
    // A focused number field would show the typed text in any case.
    await field(meanwhile).blur()
    await release()
    await expect(field(before)).toHaveValue(stored)
    await settled(page)
    await expect(field(meanwhile)).toHaveValue('55')
  })
