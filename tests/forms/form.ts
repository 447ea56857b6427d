import type { Locator, Page } from '@playwright/test'
import type { LocalBackend } from '../../backend/server'
import { expect, settled } from '../app'

/** The name of a control or field, or the way to one that needs more to be told apart. */
type Control = string | RegExp | ((page: Page) => Locator)

/** One form: the way to it, where one writes, what saves it, and where that is stored. */
export interface Form {
  /** Its address, and what is pressed there, one after another: from any tab, where it has a neighbour in another. */
  at: string
  open?: Control[]
  /** Where the stories write, if it has a place for that. */
  field?: Control
  /** "Save" unless told. */
  save?: Control
  /** What its save asks of the backend. */
  sends?: string
  /** The name of what has the focus when its window opens. */
  begins?: string | RegExp
  /** How many fields for numbers it has. */
  numbers?: number
  /** The label of a field for a date. */
  date?: string
  /** A search, a try, or a name that is saved when one goes on: whoever leaves isn't asked. */
  isQuestion?: true
  /** Its save empties it for the next entry. */
  isEmptied?: true
  /** Its save makes something new, once this has filled in the rest of what that needs. */
  creates?: (page: Page) => Promise<unknown>
  /** It edits something stored. */
  stored?: Stored
}

interface Stored {
  /** The record as the backend has it. */
  record: (backend: LocalBackend) => object | undefined
  /** Where the record has what is written into the field: `config.greeting`. A function where it has another form. */
  holds?: string | ((backend: LocalBackend) => unknown)
  /** The server refuses an old revision: the form then shows what was stored meanwhile, and the next try succeeds. */
  isRevised?: true
  rows?: Rows
  colleague?: Colleague
}

/** A list in the record. */
interface Rows {
  add: (page: Page) => Promise<unknown>
  /** Writes a number into what was added. */
  write: (page: Page, number: string) => Promise<unknown>
  list: (backend: LocalBackend) => unknown[] | null | undefined
}

/** Two people who change the same record: what each has changed holds. */
interface Colleague {
  /** What somebody else stores while the form is open. */
  theirs: Record<string, unknown>
  /** What the person at the form changes in another place, and what is stored of it. */
  type: (page: Page) => Promise<unknown>
  mine?: Record<string, unknown>
  /** What is stored in the end where both changed the same list. */
  both?: Record<string, unknown>
}

/** Leads to the form. */
export async function open(page: Page, { at, open = [] }: Form) {
  await page.goto(at)
  for (const control of open) await press(page, control)
}

/** Leads to the form and writes into its field, which it gives. */
export async function write(page: Page, form: Form, text: string): Promise<Locator> {
  await open(page, form)
  const field = fieldOf(page, form)
  await field.fill(text)
  await expectText(field, text)
  return field
}

/** Presses what has this name, and waits until the page has done it: the next window may hold the same name. */
export async function press(page: Page, control: Control) {
  await controlOf(page, control).click()
  await settled(page)
}

export const fill = (page: Page, label: string, text: string) => writable(page, label).fill(text)

export const fieldOf = (page: Page, { field = '' }: Form) => writable(page, field)

/** Presses what saves it, once that takes a press: a button that still waits for the last one takes none. */
export async function save(page: Page, form: Form) {
  await untilSaved(page, form)
  await saveButton(page, form).click()
}

/** Waits until a save under way has ended. */
export const untilSaved = (page: Page, form: Form) =>
  expect(saveButton(page, form).and(page.locator('[aria-busy=true]'))).toHaveCount(0)

export const saveButton = (page: Page, { save = 'Save' }: Form) => controlOf(page, save)

/** What is stored of the field, as text. */
export function storedText(backend: LocalBackend, { stored }: Form) {
  const { record, holds = '' } = stored ?? {}
  const value = typeof holds === 'function' ? holds(backend) : holds.split('.').reduce(memberOf, record?.(backend))
  return String(value ?? '')
}

const memberOf = (group: unknown, name: string): unknown => (group as Record<string, unknown> | undefined)?.[name]

export async function expectText(field: Locator, text: string) {
  if (await field.evaluate((element) => 'value' in element)) await expect(field).toHaveValue(text)
  else await expect(field).toHaveText(text)
}

/** Whether whoever leaves the page is asked first. */
export const isHeld = (page: Page) =>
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
