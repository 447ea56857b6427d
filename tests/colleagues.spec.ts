import type { Page } from '@playwright/test'
import { careCampaignPath, customerPath, inboxPath } from '../app/renderer/foundation/routes'
import { aiData } from '../backend/areas/ai-data'
import { care } from '../backend/areas/care'
import { customers } from '../backend/areas/customers'
import { orders } from '../backend/areas/orders'
import { products } from '../backend/areas/products'
import { customerId } from '../backend/samples/customers'
import type { LocalBackend } from '../backend/server'
import { expect, test } from './app'

interface Edit {
  at: string
  /** Leads to the form where the address alone doesn't. */
  open?: (page: Page) => Promise<void>
  /** The stored record. */
  record: (backend: LocalBackend) => object | undefined
  /** What somebody else stores while the form is open, in another field. */
  theirs: Record<string, unknown>
  /** What the person at the form changes, and what is stored of it. */
  type: (page: Page) => Promise<void>
  mine: Record<string, unknown>
  /** "Save" unless told. */
  save?: string
  /** The server refuses an old revision: the form then shows what was stored meanwhile, and the next try succeeds. */
  revised?: true
}

const press = (name: string) => (page: Page) => page.getByRole('button', { name, exact: true }).first().click()
const fill = (label: string, text: string) => (page: Page) => page.getByLabel(label, { exact: true }).first().fill(text)

/** Every form over a stored record. */
const EDITS: Record<string, Edit> = {
  customer: {
    at: customerPath(customerId(0)),
    open: press('Edit'),
    record: (backend) => backend.stateOf(customers).customers[0],
    theirs: { gender: 'other', retail_details: { level_name: 'Kim cương', is_block: true } },
    type: fill('Referral code', 'BANMOI'),
    mine: { retail_details: { referral_code: 'BANMOI' } },
  },
  'customer beside a conversation': {
    at: inboxPath('talk-sour-coffee'),
    open: press('Edit'),
    record: (backend) => backend.stateOf(customers).customers[0],
    theirs: {
      gender: 'other',
      phone: '0999',
      phones: [
        { value: '0912345678', label: 'Cũ' },
        { value: '0999', is_default: true },
      ],
    },
    type: fill('Email', 'moi@example.com'),
    mine: { email: 'moi@example.com' },
  },
  'care sequence': {
    at: careCampaignPath('care-quote'),
    record: (backend) => backend.stateOf(care).campaigns[0],
    theirs: {
      isEnabled: false,
      steps: [
        { stepIndex: 0, delaySeconds: 3600, messageType: 'static', content: 'Chào @name' },
        { stepIndex: 1, delaySeconds: 7200, messageType: 'static', content: 'Đã xem chưa?' },
      ],
    },
    type: fill('Purpose description (optional)', 'Cho khách sỉ'),
    mine: { description: 'Cho khách sỉ' },
    save: 'Save changes',
  },
  'field of a dataset': {
    at: '/ai-data/dataset-suppliers',
    open: async (page) => {
      await page.getByRole('tab', { name: 'Schema' }).click()
      await page.getByRole('button', { name: 'Edit' }).nth(1).click()
    },
    record: (backend) => backend.stateOf(aiData).datasets[0]?.fields[1],
    theirs: { type: 'enum', options: ['Beans', 'Milk, cream'], sensitive: true },
    type: fill('Description', 'What they sell'),
    mine: { description: 'What they sell' },
    save: 'Save field',
  },
  'limits of datasets': {
    at: '/ai-data/dataset-suppliers',
    open: (page) => page.getByRole('tab', { name: 'Settings' }).click(),
    record: (backend) => backend.stateOf(aiData).settings,
    theirs: { max_query_rows: 150 },
    type: fill('Max datasets per team', '90'),
    mine: { max_datasets_per_team: 90 },
    save: 'Save settings',
  },
  order: {
    at: '/orders',
    open: (page) => page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click(),
    record: (backend) => backend.stateOf(orders).orders?.[0],
    theirs: {
      recipient: { recipient_name: 'Mai', address: '7 Trần Phú', commune: 'Hải Châu' },
    },
    type: fill('Phone Number *', '0902'),
    mine: { recipient: { recipient_phone: '0902' } },
    save: 'Save Changes',
    revised: true,
  },
  product: {
    at: '/product-catalog/cf-dua',
    open: press('Edit information'),
    record: (backend) => backend.stateOf(products).products.find(({ sku }) => sku === 'CF-DUA'),
    theirs: { category: 'Iced', aliases: ['Coco', 'Cà phê dừa'], retail_details: { type: 'product', tags: ['new'] } },
    type: fill('Brand', 'Lotus Bar'),
    mine: { brand: 'Lotus Bar' },
    save: 'Save changes',
    revised: true,
  },
}

for (const [what, edit] of Object.entries(EDITS)) {
  test(`a save changes only what its person changed: ${what}`, async ({ page, backend }) => {
    const { at, open, record, theirs, type, mine, save = 'Save', revised } = edit
    const stored = () => record(backend) ?? {}
    await page.goto(at)
    await open?.(page)
    await type(page)
    const { revision = 0 } = stored() as { revision?: number }
    Object.assign(stored(), structuredClone(theirs), revised && { revision: revision + 1 })
    const button = page.getByRole('button', { name: save, exact: true }).first()
    await button.click()
    if (revised) {
      await expect(page.getByText(/changed (since|meanwhile)|meanwhile/).first()).toBeVisible()
      await button.click()
    }
    await expect.poll(stored).toMatchObject(mine)
    expect(stored()).toMatchObject(theirs)
  })
}
