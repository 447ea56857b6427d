import type { Locator, Page } from '@playwright/test'
import { expect, settled, test } from './app'

interface NumberForm {
  path: string
  /** The names of what is pressed to get there, one after another. */
  press?: (string | RegExp)[]
  /** How many number fields it has. */
  fields: number
  /** What sends it. */
  save: string | RegExp
}

const ORDER = '/orders/5f3a91c0-0d2b-4c57-9a41-000000000000/edit'

/** Every form in which numbers are typed. A new one is a line here. */
const FORMS: NumberForm[] = [
  { path: ORDER, fields: 12, save: 'Save Changes' },
  { path: '/wallet', press: ['Set budget'], fields: 1, save: 'Save budget' },
  { path: '/wallet?topup=1', fields: 1, save: 'Proceed to Payment' },
  { path: '/administration', press: ['Tổng kết hội thoại'], fields: 3, save: 'Save' },
  { path: '/channels/channel-lotus-zalo-oa', fields: 2, save: 'Save Changes' },
  { path: '/channels/channel-lotus-club', press: [/Advanced/], fields: 4, save: /Save/ },
  { path: '/product-catalog/cf-dua', press: ['Add manual variant'], fields: 7, save: 'Thêm mẫu mã' },
  { path: '/product-catalog/cf-dua', press: ['Sửa'], fields: 7, save: /^Lưu/ },
  { path: '/product-catalog/cf-dua', press: ['(+) Thêm sỉ', 'Add wholesale tier'], fields: 2, save: 'Xác nhận & Lưu' },
  { path: '/product-catalog/cf-dua', press: ['Apply bulk price / stock'], fields: 1, save: 'Áp dụng' },
  { path: '/product-catalog/cf-dua', press: [/Media/, /Edit|Sửa/], fields: 1, save: 'Save changes' },
  {
    path: '/product-catalog',
    press: ['Select Egg coffee', 'Quick bulk update'],
    fields: 1,
    save: 'Preview and update',
  },
  { path: '/product-catalog', press: [/sync/i, 'Add sync connection'], fields: 1, save: 'Create connection' },
  { path: '/cron', press: ['New Scheduled Task'], fields: 1, save: 'Create scheduled task' },
  { path: '/cron/job-sunday-letter', press: [/Recurring/], fields: 1, save: 'Save' },
  { path: '/hooks', press: ['Create hook', 'prompt'], fields: 3, save: 'Save' },
  { path: '/tts', fields: 3, save: 'Save Changes' },
  { path: '/cli-credentials', press: ['Edit'], fields: 1, save: 'Update' },
  { path: '/cli-credentials', press: [/Grants/], fields: 1, save: 'Grant' },
  { path: '/ai-data/dataset-suppliers', press: ['Edit'], fields: 1, save: 'Save record' },
  { path: '/ai-data', press: ['Settings'], fields: 19, save: 'Save settings' },
  { path: '/customers/care-campaigns/care-quote', fields: 3, save: 'Save changes' },
  { path: '/agents/agent-operations', press: [/^Advanced settings/], fields: 13, save: 'Save Changes' },
  { path: '/agents/agent-operations', press: [/^Advanced$/, /^Advanced$/], fields: 11, save: 'Save settings' },
  { path: '/agents/agent-operations', press: [/^Heartbeat: /, /^Advanced Settings$/], fields: 3, save: 'Save' },
]

/** What a field shows once it is left; null is an error at the field, under the text as it was typed. */
const READINGS: Record<string, Record<string, string | null>> = {
  numeric: { '35.000': '35000', '1.000': '1000', '12,5': null, '150.00': null },
  decimal: { '35.000': null, '1.000': null, '12,5': '12.5', '150.00': '150' },
}

for (const { path, press = [], fields, save } of FORMS) {
  test(`numbers are read as people write them: ${[path, ...press].join(', ')}`, async ({ page, backend }) => {
    await page.goto(path)
    for (const name of press) {
      await control(page, name).click()
      await settled(page)
    }
    const figures = page.locator('input:is([inputmode=numeric], [inputmode=decimal]):enabled:visible')
    await expect(figures).toHaveCount(fields)

    for (const field of await figures.all()) {
      for (const [text, reading] of Object.entries(
        READINGS[await field.evaluate((one: HTMLInputElement) => one.inputMode)] ?? {},
      )) {
        await field.fill(text)
        await field.blur()
        const most = await field.getAttribute('aria-valuemax')
        if (reading === null) await expect(field).toHaveAccessibleDescription(/like 1|write one of them/)
        else await expect(field).toHaveValue(new RegExp(`^(${reading}|${most})$`))
      }
      // What holds for an empty field stands before nothing that is typed into it.
      await field.fill('')
      await expect(field).toHaveValue('')
      await field.press('7')
      await expect(field).toHaveValue('7')
      await field.fill('1.2.3')
      await field.blur()
      await expect(field).toHaveAttribute('aria-invalid', 'true')
    }

    // Nothing is sent that nobody could read.
    const before = backend.steering.calls().length
    await control(page, save).dispatchEvent('click')
    await settled(page)
    expect(backend.steering.calls().slice(before)).toEqual([])
  })
}

for (const { path, press = [], typed, save, call, sent } of [
  {
    path: ORDER,
    typed: { Quantity: '1.000', 'Length (cm)': '12,5', 'Tax (VAT)': '1.250.000' },
    save: 'Save Changes',
    call: 'PATCH /v1/orders/:id',
    sent: { items: [{ quantity: 1000 }], retail_details: { package_length_cm: 12.5, tax: 1_250_000 } },
  },
  {
    path: '/wallet',
    press: ['Set budget'],
    typed: { 'Daily limit in VND (enter 0 for unlimited)': '1.500.000' },
    save: 'Save budget',
    call: 'workspace.wallet.budget.set',
    sent: { daily_budget_micro_vnd: 1_500_000_000_000 },
  },
  {
    path: '/ai-data/dataset-suppliers',
    press: ['Edit'],
    typed: { Rating: '4,5' },
    save: 'Save record',
    call: 'PATCH /v1/ai-data/datasets/:id/records/:record',
    sent: { payload: { rating: 4.5 } },
  },
  {
    path: '/ai-data',
    press: ['Settings'],
    typed: { 'Max query rows': '1.000' },
    save: 'Save settings',
    call: 'PUT /v1/ai-data/settings',
    sent: { max_query_rows: 1000 },
  },
  {
    path: '/cron/job-sunday-letter',
    press: [/Recurring/],
    typed: { 'Repeat every': '1,5' },
    save: 'Save',
    call: 'cron.update',
    sent: { patch: { schedule: { kind: 'every', everyMs: 5_400_000 } } },
  },
]) {
  test(`what is sent is what was meant: ${call}`, async ({ page, backend }) => {
    await page.goto(path)
    for (const name of press) await control(page, name).click()
    for (const [label, text] of Object.entries(typed))
      await page.getByRole('main').or(page.getByRole('dialog')).getByLabel(label).first().fill(text)
    await control(page, save).click()
    await expect.poll(() => backend.steering.calls(call)).toHaveLength(1)
    expect(backend.steering.calls(call)[0]?.params).toMatchObject(sent)
  })
}

/** Forms that hide a number: where it is, the choice that shows and that hides it, and what saves the form. */
const HIDDEN = [
  [
    '/channels/channel-suppliers?advanced=1',
    'Webhook Port',
    'Connection Mode',
    ['Webhook', 'WebSocket'],
    'Save Config',
  ],
  [
    '/channels/channel-lotus-zalo-oa',
    'Max chat bubbles',
    'Usage purpose',
    ['Customer conversations', 'Internal workspace'],
    'Save Changes',
  ],
] as const

for (const [path, number, choice, [showing, hiding], save] of HIDDEN) {
  test(`a number that nobody can read holds up no save once it is hidden: ${number}`, async ({ page, backend }) => {
    await page.goto(path)
    const choose = async (option: string) => {
      await page.getByRole('combobox', { name: choice }).click()
      await page.getByRole('option', { name: option }).click()
    }
    await choose(showing)
    await page.getByLabel(number).fill('1.2.3')
    await choose(hiding)
    await expect(page.getByLabel(number)).toBeHidden()
    await control(page, save).click()
    const sent = () => backend.steering.calls('PUT /v1/channels/instances/:id').map(({ params }) => params.config)
    await expect.poll(sent).toHaveLength(1)
    expect(JSON.stringify(sent())).not.toContain('null')
  })
}

test('arrow keys step from what is typed, and a screen reader hears how far', async ({ page }) => {
  await page.goto('/wallet')
  await control(page, 'Set budget').click()
  const budget = page.getByRole('spinbutton')
  await budget.fill('120.000')
  await budget.press('ArrowUp')
  await expect(budget).toHaveValue('150000')
  await expect(budget).toHaveAttribute('aria-valuenow', '150000')
  for (const _ of [1, 2, 3, 4]) await budget.press('ArrowDown')
  await expect(budget).toHaveValue('0')
})

function control(page: Page, name: string | RegExp): Locator {
  const roles = ['button', 'tab', 'switch', 'radio', 'link', 'checkbox'] as const
  const named = roles.map((role) => page.getByRole(role, { name, exact: true }))
  return named
    .reduce((all, one) => all.or(one), page.locator('summary').filter({ hasText: name }))
    .filter({ visible: true })
    .last()
}
