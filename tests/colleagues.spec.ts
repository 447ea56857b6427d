import type { Page } from '@playwright/test'
import { careCampaignPath, customerPath } from '../app/renderer/foundation/routes'
import { care } from '../backend/areas/care'
import { customers } from '../backend/areas/customers'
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
}

for (const [what, edit] of Object.entries(EDITS)) {
  test(`a save changes only what its person changed: ${what}`, async ({ page, backend }) => {
    const { at, open, record, theirs, type, mine, save = 'Save' } = edit
    await page.goto(at)
    await open?.(page)
    await type(page)
    Object.assign(record(backend) ?? {}, structuredClone(theirs))
    await page.getByRole('button', { name: save, exact: true }).first().click()
    await expect.poll(() => record(backend)).toMatchObject(mine)
    expect(record(backend)).toMatchObject(theirs)
  })
}
