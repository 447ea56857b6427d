import { expect, settled, test } from './app'
import { FORMS, formNamed } from './forms'
import { click, openAndFill, openForm, saveButton } from './forms/form'

/** The text that a field shows after losing the focus. With `null`, it keeps the typed text and shows an error. */
const READINGS: Record<string, Record<string, string | null>> = {
  numeric: { '35.000': '35000', '1.000': '1000', '12,5': null, '150.00': null },
  decimal: { '35.000': null, '1.000': null, '12,5': '12.5', '150.00': '150' },
}

for (const [name, form] of Object.entries(FORMS).filter(([, { numberFieldCount }]) => numberFieldCount)) {
  test(`accepts numbers in the usual formats: ${name}`, async ({ page, backend }) => {
    await openForm(page, form)
    const numberFields = page.locator('input:is([inputmode=numeric], [inputmode=decimal]):enabled:visible')
    await expect(numberFields).toHaveCount(form.numberFieldCount ?? 0)

    for (const field of await numberFields.all()) {
      for (const [text, reading] of Object.entries(
        READINGS[await field.evaluate((one: HTMLInputElement) => one.inputMode)] ?? {},
      )) {
        await field.fill(text)
        await field.blur()
        const max = await field.getAttribute('aria-valuemax')
        if (reading === null) await expect(field).toHaveAccessibleDescription(/like 1|write one of them/)
        else await expect(field).toHaveValue(new RegExp(`^(${reading}|${max})$`))
      }
      // The default of an empty field is only a placeholder: typing doesn't append to it.
      await field.fill('')
      await expect(field).toHaveValue('')
      await field.press('7')
      await expect(field).toHaveValue('7')
      await field.fill('1.2.3')
      await field.blur()
      await expect(field).toHaveAttribute('aria-invalid', 'true')
    }

    // Invalid numbers aren't sent. Requests that the screen repeats by itself don't count.
    const earlierRequests = new Set(backend.faults.requests().map((call) => call.name))
    await saveButton(page, form).dispatchEvent('click')
    await settled(page)
    expect(backend.faults.requests().filter((call) => !earlierRequests.has(call.name))).toEqual([])
  })
}

/** For some forms: the texts that are typed, and the expected request. */
const INTENDED: Record<string, { typed: Record<string, string>; sent: Record<string, unknown> }> = {
  order: {
    typed: { Quantity: '1.000', 'Length (cm)': '12,5', 'Tax (VAT)': '1.250.000' },
    sent: { items: [{ quantity: 1000 }], retail_details: { package_length_cm: 12.5, tax: 1_250_000 } },
  },
  budget: {
    typed: { 'Daily limit in VND (enter 0 for unlimited)': '1.500.000' },
    sent: { daily_budget_micro_vnd: 1_500_000_000_000 },
  },
  'record of a dataset': { typed: { Rating: '4,5' }, sent: { payload: { rating: 4.5 } } },
  'limits of datasets': { typed: { 'Max query rows': '1.000' }, sent: { max_query_rows: 1000 } },
  'job for one day': {
    typed: { 'Repeat every': '1,5' },
    sent: { patch: { schedule: { kind: 'every', everyMs: 5_400_000 } } },
  },
}

for (const [name, { typed, sent }] of Object.entries(INTENDED)) {
  test(`sends the intended numbers: ${name}`, async ({ page, backend }) => {
    const form = formNamed(name)
    await openForm(page, form)
    for (const [label, text] of Object.entries(typed))
      await page.getByRole('main').or(page.getByRole('dialog')).getByLabel(label).first().fill(text)
    await saveButton(page, form).click()
    const calls = () => backend.faults.requests(form.request ?? '')
    await expect.poll(calls).toHaveLength(1)
    expect(calls()[0]?.params).toMatchObject(sent)
  })
}

/**
 * Forms that can hide a number field: path, field, select, the options that show and hide the field, and the save
 * button.
 */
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
  test(`an invalid number in a hidden field doesn't block saving: ${number}`, async ({ page, backend }) => {
    await page.goto(path)
    const choose = async (option: string) => {
      await page.getByRole('combobox', { name: choice }).click()
      await page.getByRole('option', { name: option }).click()
    }
    await choose(showing)
    await page.getByLabel(number).fill('1.2.3')
    await choose(hiding)
    await expect(page.getByLabel(number)).toBeHidden()
    await click(page, save)
    const sent = () => backend.faults.requests('PUT /v1/channels/instances/:id').map(({ params }) => params.config)
    await expect.poll(sent).toHaveLength(1)
    expect(JSON.stringify(sent())).not.toContain('null')
  })
}

test('a click on "Save" counts even if an error moves the button away', async ({ page }) => {
  const form = formNamed('budget')
  const field = await openAndFill(page, form, '1.2.3')
  const button = saveButton(page, form)
  const before = await button.boundingBox()
  await button.click({ position: { x: 20, y: 2 } })
  await expect.poll(() => button.boundingBox()).not.toEqual(before)
  await expect(field).toBeFocused()
})

test('arrow keys change the typed amount in steps, and update the value for screen readers', async ({ page }) => {
  await openForm(page, formNamed('budget'))
  const budget = page.getByRole('spinbutton')
  await budget.fill('120.000')
  await budget.press('ArrowUp')
  await expect(budget).toHaveValue('150000')
  await expect(budget).toHaveAttribute('aria-valuenow', '150000')
  for (const _ of [1, 2, 3, 4]) await budget.press('ArrowDown')
  await expect(budget).toHaveValue('0')
})
