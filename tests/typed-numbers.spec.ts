import { expect, settled, test } from './app'
import { FORMS, formNamed } from './forms'
import { open, press, saveButton, write } from './forms/form'

/** What a field shows once it is left; null is an error at the field, under the text as it was typed. */
const READINGS: Record<string, Record<string, string | null>> = {
  numeric: { '35.000': '35000', '1.000': '1000', '12,5': null, '150.00': null },
  decimal: { '35.000': null, '1.000': null, '12,5': '12.5', '150.00': '150' },
}

for (const [name, form] of Object.entries(FORMS).filter(([, { numbers }]) => numbers)) {
  test(`numbers are read as people write them: ${name}`, async ({ page, backend }) => {
    await open(page, form)
    const figures = page.locator('input:is([inputmode=numeric], [inputmode=decimal]):enabled:visible')
    await expect(figures).toHaveCount(form.numbers ?? 0)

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

    // Nothing is sent that nobody could read. What the screen reads again by itself has been asked for before.
    const readings = new Set(backend.steering.calls().map((call) => call.name))
    await saveButton(page, form).dispatchEvent('click')
    await settled(page)
    expect(backend.steering.calls().filter((call) => !readings.has(call.name))).toEqual([])
  })
}

/** By form: what is typed into its fields, and what is sent of it. */
const MEANT: Record<string, { typed: Record<string, string>; sent: Record<string, unknown> }> = {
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

for (const [name, { typed, sent }] of Object.entries(MEANT)) {
  test(`what is sent is what was meant: ${name}`, async ({ page, backend }) => {
    const form = formNamed(name)
    await open(page, form)
    for (const [label, text] of Object.entries(typed))
      await page.getByRole('main').or(page.getByRole('dialog')).getByLabel(label).first().fill(text)
    await saveButton(page, form).click()
    const calls = () => backend.steering.calls(form.sends ?? '')
    await expect.poll(calls).toHaveLength(1)
    expect(calls()[0]?.params).toMatchObject(sent)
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
    await press(page, save)
    const sent = () => backend.steering.calls('PUT /v1/channels/instances/:id').map(({ params }) => params.config)
    await expect.poll(sent).toHaveLength(1)
    expect(JSON.stringify(sent())).not.toContain('null')
  })
}

test('a press holds though the field that is left for it pushes the button away', async ({ page }) => {
  const form = formNamed('budget')
  const field = await write(page, form, '1.2.3')
  const button = saveButton(page, form)
  const before = await button.boundingBox()
  await button.click({ position: { x: 20, y: 2 } })
  await expect.poll(() => button.boundingBox()).not.toEqual(before)
  await expect(field).toBeFocused()
})

test('arrow keys step from what is typed, and a screen reader hears how far', async ({ page }) => {
  await open(page, formNamed('budget'))
  const budget = page.getByRole('spinbutton')
  await budget.fill('120.000')
  await budget.press('ArrowUp')
  await expect(budget).toHaveValue('150000')
  await expect(budget).toHaveAttribute('aria-valuenow', '150000')
  for (const _ of [1, 2, 3, 4]) await budget.press('ArrowDown')
  await expect(budget).toHaveValue('0')
})
