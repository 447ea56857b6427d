import { z } from 'zod'
import { rowKey } from '@/foundation/data/row-keys'
import { type ContactRow, contactPoints, contactRowsWithDefault, mainValue } from '@/inbox/customers/contact-points'
import { genderWord } from '@/inbox/customers/customer-texts'
import type { Customer } from '@/inbox/customers/use-customers'
import type { InboxConversation } from '../inbox-conversation'
import type { InboxCustomerInput } from '../use-conversation-changes'

export const UNSPECIFIED = 'unknown'

/**
 * The form shows one entry of each list. It keeps the others, so that an edit is merged into the right entry even if
 * another user changes the default.
 */
export const customerSchema = z.object({
  name: z.string().trim().min(1),
  emails: z.custom<ContactRow[]>(),
  phones: z.custom<ContactRow[]>(),
  gender: z.string(),
})

export type CustomerValues = z.infer<typeof customerSchema>

/** Only has an id if the customer has been deleted. */
export type StoredCustomer = Partial<Customer> & Pick<Customer, 'id'>

export function storedValuesOf(customer: StoredCustomer): CustomerValues {
  const { display_name: name = '', phones, phone, emails, email, gender } = customer
  return {
    name,
    emails: contactRowsWithDefault(emails, email),
    phones: contactRowsWithDefault(phones, phone),
    gender: genderWord(gender) || UNSPECIFIED,
  }
}

/** The form values for a new customer, from what the channel knows. */
export function knownValuesOf({ id, contactHint, customName, displayName }: InboxConversation): CustomerValues {
  const name = contactHint?.displayName || contactHint?.username || customName || displayName
  const gender = genderWord(contactHint?.gender) || UNSPECIFIED
  // Conversations without a name are named after their id, which isn't a customer's name.
  return {
    name: name === id ? '' : name,
    emails: contactRowsWithDefault([]),
    phones: contactRowsWithDefault([]),
    gender,
  }
}

export function getDefaultRow(rows: ContactRow[]): ContactRow | undefined {
  return rows.find(({ is_default }) => is_default) ?? rows[0]
}

/** The index of the entry with this key, or of the default entry if another user has removed it. */
export function indexOfShown(key: number | undefined, rows: ContactRow[]): number {
  const shown = rows.find((row) => rowKey(row) === key) ?? getDefaultRow(rows)
  return shown ? rows.indexOf(shown) : 0
}

export function newCustomerOf({ name, gender, emails, phones }: CustomerValues): InboxCustomerInput {
  return {
    display_name: name,
    email: mainValue(contactPoints(emails, [])),
    phone: mainValue(contactPoints(phones, [])),
    ...(gender !== UNSPECIFIED && { gender }),
  }
}

export function customerUpdateOf(
  stored: Customer,
  { name, gender, emails, phones }: CustomerValues,
): InboxCustomerInput {
  const before = storedValuesOf(stored)
  const lists = {
    emails: contactPointsWithDefault(emails, before.emails),
    phones: contactPointsWithDefault(phones, before.phones),
  }
  return {
    display_name: name,
    email: mainValue(lists.emails),
    phone: mainValue(lists.phones),
    gender: gender === UNSPECIFIED ? '' : gender,
    ...lists,
  }
}

/**
 * Builds the update if the customer of a form for new customers already exists. Fields that were left empty keep their
 * stored values.
 */
export function filledCustomerOf(stored: Customer, values: CustomerValues): InboxCustomerInput {
  const before = storedValuesOf(stored)
  const { email, phone, gender = before.gender } = newCustomerOf(values)
  const lists = { emails: replaceDefaultValue(before.emails, email), phones: replaceDefaultValue(before.phones, phone) }
  return customerUpdateOf(stored, { name: values.name, gender, ...lists })
}

/** If the default entry was cleared, the first remaining one becomes the default. */
function contactPointsWithDefault(rows: ContactRow[], stored: ContactRow[]) {
  const points = contactPoints(rows, stored)
  if (points.some(({ is_default }) => is_default)) return points
  return points.map((point, index) => ({ ...point, is_default: index === 0 }))
}

function replaceDefaultValue(rows: ContactRow[], value: string): ContactRow[] {
  const defaultRow = getDefaultRow(rows)
  return rows.map((row) => (row === defaultRow && value ? { ...row, value } : row))
}
