import type { Locator, Page } from '@playwright/test'
import type { LocalBackend } from '../../backend/server'
import { expect, settled } from '../app'

/** The accessible name of a control, or a function that finds one with an ambiguous name. */
type Control = string | RegExp | ((page: Page) => Locator)

/** A form of the dashboard: how to open it, its main field, and where its values are stored. */
export interface FormEntry {
  /** The path, and the controls to click there. Includes the tab if another form shares the page. */
  path: string
  open?: Control[]
  /** A field into which the tests type 17 and 18. Forms that have only dates, times or choices omit it. */
  field?: Control
  /** The button that saves. Default: "Save". */
  save?: Control
  /** The request that saves, as a route or gateway method. */
  request?: string
  /** The accessible name of the element with the initial focus, if the form is in a dialog. */
  initialFocus?: string | RegExp
  /** The number of fields for numbers. */
  numberFieldCount?: number
  /** The label of a date field. */
  date?: string
  /** A search, a test or similar: leaving it needs no confirmation. */
  hasNoLeaveWarning?: true
  /** Saving clears the form for the next entry. */
  isClearedBySave?: true
  /** For forms that create a record: fills in the remaining required fields. */
  fillRequired?: (page: Page) => Promise<unknown>
  /** For forms that edit a stored record. */
  stored?: Stored
}

interface Stored {
  /** The record in the backend. */
  record: (backend: LocalBackend) => object | undefined
  /** The path of the field's value in the record, such as `config.greeting`, or a function that returns the value. */
  value?: string | ((backend: LocalBackend) => unknown)
  /** The server rejects outdated revisions. The form then shows the latest values, and the next attempt succeeds. */
  hasRevision?: true
  rows?: Rows
  colleague?: Colleague
}

/** A list in the record. */
interface Rows {
  add: (page: Page) => Promise<unknown>
  /** Enters a number in the added row. */
  write: (page: Page, number: string) => Promise<unknown>
  list: (backend: LocalBackend) => unknown[] | null | undefined
}

/** Two users change the same record, and the changes of both are kept. */
interface Colleague {
  /** What another user stores while the form is open. */
  theirs: Record<string, unknown>
  /** Changes other fields in the form. `mine` is the expected stored value. */
  type: (page: Page) => Promise<unknown>
  mine?: Record<string, unknown>
  /** The expected values of fields that both have changed. */
  both?: Record<string, unknown>
}

export async function openForm(page: Page, { path, open = [] }: FormEntry) {
  await page.goto(path)
  for (const control of open) await click(page, control)
}

/** Opens the form, fills in its field and returns the field. */
export async function openAndFill(page: Page, form: FormEntry, text: string): Promise<Locator> {
  await openForm(page, form)
  const field = fieldOf(page, form)
  await field.fill(text)
  await expectText(field, text)
  return field
}

/** Clicks the control and waits until the page is rendered: the next dialog may have a control with the same name. */
export async function click(page: Page, control: Control) {
  await controlOf(page, control).click()
  await settled(page)
}

export const fill = (page: Page, label: string, text: string) => writable(page, label).fill(text)

export const fieldOf = (page: Page, { field = '' }: FormEntry) => writable(page, field)

/** Clicks the save button when the previous save has ended. Until then it ignores clicks. */
export async function save(page: Page, form: FormEntry) {
  await waitForSave(page, form)
  await saveButton(page, form).click()
}

/** Waits until a pending save has ended. */
export const waitForSave = (page: Page, form: FormEntry) =>
  expect(saveButton(page, form).and(page.locator('[aria-busy=true]'))).toHaveCount(0)

export const saveButton = (page: Page, { save = 'Save' }: FormEntry) => controlOf(page, save)

/** The stored value of the field, as text. */
export function storedText(backend: LocalBackend, { stored }: FormEntry) {
  const { record, value: path = '' } = stored ?? {}
  const value = typeof path === 'function' ? path(backend) : path.split('.').reduce(getMember, record?.(backend))
  return String(value ?? '')
}

const getMember = (group: unknown, name: string): unknown => (group as Record<string, unknown> | undefined)?.[name]

export async function expectText(field: Locator, text: string) {
  if (await field.evaluate((element) => 'value' in element)) await expect(field).toHaveValue(text)
  else await expect(field).toHaveText(text)
}

/** Whether leaving the page requires a confirmation. */
export const hasLeaveWarning = (page: Page) =>
  page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })))

const WRITABLE = ['textbox', 'spinbutton', 'searchbox', 'combobox'] as const
const PRESSABLE = ['button', 'tab', 'link', 'radio', 'checkbox', 'switch', 'combobox', 'option'] as const

function writable(page: Page, field: Control): Locator {
  if (typeof field === 'function') return field(page)
  return firstOf(WRITABLE.map((role) => page.getByRole(role, { name: field, exact: true })))
}

export function controlOf(page: Page, control: Control): Locator {
  if (typeof control === 'function') return control(page)
  const screen = page.locator('main, [role=dialog], [role=listbox]')
  const named = PRESSABLE.map((role) => screen.getByRole(role, { name: control, exact: true }))
  return firstOf([...named, screen.locator('summary').filter({ hasText: control })])
}

const firstOf = (all: Locator[]) =>
  all
    .reduce((one, other) => one.or(other))
    .filter({ visible: true })
    .first()
