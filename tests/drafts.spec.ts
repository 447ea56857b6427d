import type { Page } from '@playwright/test'
import { care } from '../backend/areas/care'
import type { LocalBackend } from '../backend/server'
import { expect, settled, test } from './app'
import { FORMS, formNamed } from './forms'
import {
  click,
  controlOf,
  expectText,
  type FormEntry,
  fieldOf,
  hasLeaveWarning,
  openForm,
  save,
  storedText,
  waitForSave,
} from './forms/form'

/** Forms that edit a field of a stored record. */
const EDITS = Object.entries(FORMS).filter(([, { stored }]) => stored?.value)

const requestOf = ({ request = '' }: FormEntry) => request

/** A proxy responds with an error, and the backend never receives the request. */
const loseRequest = (backend: LocalBackend, form: FormEntry) =>
  backend.faults.respond(requestOf(form), () => new Response('<html>504</html>', { status: 504 }), { times: 1 })

/** Saves, and expects the message that the result is unknown. */
async function saveWithoutResponse(page: Page, form: FormEntry) {
  await save(page, form)
  await expect(page.getByText('The change may have been saved').first()).toBeVisible()
  // By now the stored record has been refetched.
  await waitForSave(page, form)
  await settled(page)
}

for (const [name, form] of EDITS) {
  const stored = (backend: LocalBackend) => expect.poll(() => storedText(backend, form))

  test(`keeps edits after a lost response: ${name}`, async ({ page, backend }) => {
    await openForm(page, form)
    const field = fieldOf(page, form)
    await field.fill('17')
    loseRequest(backend, form)
    await saveWithoutResponse(page, form)
    await expectText(field, '17')
    await expect.poll(() => hasLeaveWarning(page)).toBe(true)
    await save(page, form)
    await stored(backend).toBe('17')

    // This request reaches the server. The user then changes the value back.
    await openForm(page, form)
    await field.fill('18')
    backend.faults.lose(requestOf(form), { times: 1 })
    await saveWithoutResponse(page, form)
    await stored(backend).toBe('18')
    await field.fill('17')
    await save(page, form)
    await stored(backend).toBe('17')
  })

  test(`keeps edits that are made during a save, and stores them with the next one: ${name}`, async ({
    page,
    backend,
  }) => {
    await openForm(page, form)
    const field = fieldOf(page, form)
    const dialog = page.locator('[data-dialog][data-open]').last()
    const isInDialog = await dialog.isVisible()
    await field.fill('17')
    const release = backend.faults.hold(requestOf(form), { times: 1 })
    await save(page, form)
    await field.fill('18', { timeout: 5000 })
    await release()
    await settled(page)
    if (isInDialog) await expect(dialog).toBeVisible()
    await expect(field).toBeFocused()
    await expectText(field, '18')
    await expect.poll(() => hasLeaveWarning(page)).toBe(true)
    if (isInDialog) await expect(dialog.getByText(/(not|n't) saved yet/i)).toBeVisible()
    await save(page, form)
    await stored(backend).toBe('18')
  })
}

for (const [name, form] of Object.entries(FORMS)) {
  const { rows } = form.stored ?? {}
  if (!rows) continue
  test(`doesn't add a row twice after a lost response: ${name}`, async ({ page, backend }) => {
    await openForm(page, form)
    await rows.add(page)
    await rows.write(page, '17')
    backend.faults.lose(requestOf(form), { times: 1 })
    await saveWithoutResponse(page, form)
    const stored = () => rows.list(backend) ?? []
    const { length } = stored()
    expect(JSON.stringify(stored())).toContain('17')
    await rows.write(page, '18')
    await save(page, form)
    await expect.poll(() => JSON.stringify(stored())).toContain('18')
    expect(stored()).toHaveLength(length)
  })
}

test("shows a validation error that only results from merging a colleague's changes", async ({ page, backend }) => {
  const form = formNamed('care sequence')
  const campaign = backend.stateOf(care).campaigns[0]
  await openForm(page, form)
  await click(page, 'Add message')
  await page
    .getByRole('textbox', { name: /^Message content/ })
    .last()
    .fill('Mine')
  // The colleague's message has the same default time.
  const theirs = { stepIndex: 3, delaySeconds: 9 * 86_400, messageType: 'static', content: 'Theirs' } as const
  campaign?.steps?.push(theirs)
  await save(page, form)
  const contents = page.getByRole('textbox', { name: /^Message content/ })
  await expect(contents).toHaveCount(4)
  await expect(contents.nth(2)).toHaveValue('Theirs')
  const time = page.getByLabel('Delivery timing (from sequence start):').last()
  await expect(time).toBeFocused()
  await expect(time).toHaveAccessibleDescription(/must be after/)
  await time.fill('10')
  await save(page, form)
  await expect.poll(() => campaign?.steps?.map(({ content }) => content).slice(3)).toEqual(['Theirs', 'Mine'])
})

for (const [name, form] of Object.entries(FORMS)) {
  const { date } = form
  if (!date) continue
  test(`rejects an incomplete date: ${name}`, async ({ page, backend }) => {
    await openForm(page, form)
    const field = page.getByLabel(date, { exact: true })
    await field.fill('2027-03-14')
    await field.press('Backspace')
    await save(page, form)
    await expect(field).toBeFocused()
    await expect(field).toHaveAccessibleDescription('The date is incomplete.')
    expect(backend.faults.requests(requestOf(form))).toEqual([])
  })
}

/** The response time, in milliseconds. It is long enough for two saves to overlap. */
const SLOW_MS = 500

for (const path of new Set(EDITS.map(([, form]) => form.path))) {
  const forms = EDITS.filter(([, form]) => form.path === path)
  if (forms.length === 1) continue
  const names = forms.map(([name]) => name).join(', ')
  test(`stores all saves made in quick succession on a slow connection: ${names}`, async ({ page, backend }) => {
    // Each form is saved twice, and there are up to six forms.
    test.slow()
    const dialogs = page.locator('[data-dialog][data-open]')
    await page.goto(path)
    backend.faults.delay('*', SLOW_MS)
    const edit = async (form: FormEntry, text: string) => {
      const { open = [] } = form
      await (open[0] ? controlOf(page, open[0]) : fieldOf(page, form)).waitFor()
      // Some forms are opened from within another dialog.
      const before = await dialogs.count()
      for (const control of open) await click(page, control)
      await fieldOf(page, form).fill(text)
      await save(page, form)
      if ((await dialogs.count()) === before) return
      await settled(page)
      await waitForSave(page, form)
      await settled(page)
      // The dialog from which the form was opened may still be open.
      while ((await dialogs.count()) > before) {
        await page.keyboard.press('Escape')
        await settled(page)
      }
    }
    for (const [, form] of forms) await edit(form, '17')
    for (const [, form] of forms.toReversed()) await edit(form, '18')
    for (const [name, form] of forms) await expect.poll(() => storedText(backend, form), name).toBe('18')
  })
}
