import type { Locator, Page } from '@playwright/test'
import { expect, test } from './app'

/** Where people write: the address, what is pressed there, and the field. A new form joins by a line. */
const FORMS = `
  /administration > Invite Member > Email
  /agents > Create AI assistant > Display Name *
  /agents/agent-care > Display Name
  /agents/agent-care > How the assistant should work
  /agents/summon > Business name *
  /ai-data > New dataset > Name
  /ai-data > New record > Name
  /ai-data > Schema > Add field > Name
  /ai-data > Settings > Max datasets per team
  /api-keys > Create API Key > Name
  /billing > Buy New Organization > New Organization Name
  /cli-credentials > Add Credential > Tips
  /cli-credentials > Edit > Tips
  /cron > New Scheduled Task > Display name
  /cron > Rename scheduled task > Rename scheduled task
  /customers > Create customer > Display name
  /customers > Edit > Display name
  /customers/care-campaigns > Create sequence > Sequence name
  /hooks > Create hook > Name
  /hooks > Edit > Name
  /knowledge > Add source > Title
  /knowledge > Update > Title
  /memory > rules/delivery.md > Content
  /orders/new > Recipient Name *
  /product-catalog > New product > Name *
  /skills > Edit > Name
  /wallet > Set budget > Daily limit in VND (enter 0 for unlimited)
  /wallet > Top up wallet > Or enter custom amount (VND)
  /zalo-accounts > Account settings > New proxy address (optional)
  /zalo-accounts > Add account > Account name
`

const TYPED = '17'

const forms = FORMS.trim().split('\n')
for (const form of forms) {
  test(`what is typed outlasts a closed laptop: ${form.trim()}`, async ({ page, backend }) => {
    await page.clock.install()
    const field = await type(page, form)
    await backend.stop()
    await expect(field).toBeHidden()
    // Longer than the cache keeps what nobody watches.
    await page.clock.fastForward('10:00')
    await backend.listen()
    await page.evaluate(() => window.dispatchEvent(new Event('online')))
    await expect(field).toBeVisible()
    await expectTyped(field)
  })
}

async function type(page: Page, form: string): Promise<Locator> {
  const [path = '', ...names] = form.split('>').map((part) => part.trim())
  const label = names.pop() ?? ''
  await page.goto(path)
  for (const name of names) await page.getByRole('button', { name }).or(page.getByRole('tab', { name })).first().click()
  const field = page
    .getByRole('textbox', { name: label, exact: true })
    .or(page.getByRole('spinbutton', { name: label, exact: true }))
    .first()
  await field.fill(TYPED)
  return field
}

async function expectTyped(field: Locator) {
  if (await field.evaluate((element) => 'value' in element)) await expect(field).toHaveValue(TYPED)
  else await expect(field).toHaveText(TYPED)
}
