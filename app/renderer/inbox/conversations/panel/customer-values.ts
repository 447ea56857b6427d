import { z } from 'zod'
import { rowKey } from '@/foundation/data/row-keys'
import { type ContactRow, contactPoints, ledRows, mainValue } from '@/inbox/customers/contact-points'
import { genderWord } from '@/inbox/customers/customer-texts'
import type { Customer } from '@/inbox/customers/use-customers'
import type { InboxConversation } from '../inbox-conversation'
import type { InboxCustomerInput } from '../use-conversation-changes'

export const UNSPECIFIED = 'unknown'

/** Of each list one entry shows. The others are there so that a correction finds its own, whichever leads by then. */
export const customerSchema = z.object({
  name: z.string().trim().min(1),
  emails: z.custom<ContactRow[]>(),
  phones: z.custom<ContactRow[]>(),
  gender: z.string(),
})

export type CustomerValues = z.infer<typeof customerSchema>

/** Only the id, once the record is gone. */
export type StoredCustomer = Partial<Customer> & Pick<Customer, 'id'>

export function storedValuesOf(customer: StoredCustomer): CustomerValues {
  const { display_name: name = '', phones, phone, emails, email, gender } = customer
  return {
    name,
    emails: ledRows(emails, email),
    phones: ledRows(phones, phone),
    gender: genderWord(gender) || UNSPECIFIED,
  }
}

/** What the channel tells of somebody whom the workspace doesn't know yet. */
export function knownValuesOf({ id, contactHint, customName, displayName }: InboxConversation): CustomerValues {
  const name = contactHint?.displayName || contactHint?.username || customName || displayName
  const gender = genderWord(contactHint?.gender) || UNSPECIFIED
  // A conversation without a name goes by its id, which is nobody's name.
  return { name: name === id ? '' : name, emails: ledRows([]), phones: ledRows([]), gender }
}

export function leadOf(rows: ContactRow[]): ContactRow | undefined {
  return rows.find(({ is_default }) => is_default) ?? rows[0]
}

/** The index of the entry with this key, or of the leading one if another user has removed it. */
export function placeOf(key: number | undefined, rows: ContactRow[]): number {
  const shown = rows.find((row) => rowKey(row) === key) ?? leadOf(rows)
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
  const lists = { emails: ledPoints(emails, before.emails), phones: ledPoints(phones, before.phones) }
  return {
    display_name: name,
    email: mainValue(lists.emails),
    phone: mainValue(lists.phones),
    gender: gender === UNSPECIFIED ? '' : gender,
    ...lists,
  }
}

/** What was typed for somebody new, who turns out to be there already: nothing is emptied. */
export function filledCustomerOf(stored: Customer, values: CustomerValues): InboxCustomerInput {
  const before = storedValuesOf(stored)
  const { email, phone, gender = before.gender } = newCustomerOf(values)
  const lists = { emails: withLead(before.emails, email), phones: withLead(before.phones, phone) }
  return customerUpdateOf(stored, { name: values.name, gender, ...lists })
}

/** An emptied entry leaves the lead to the next one. */
function ledPoints(rows: ContactRow[], stored: ContactRow[]) {
  const points = contactPoints(rows, stored)
  if (points.some(({ is_default }) => is_default)) return points
  return points.map((point, index) => ({ ...point, is_default: index === 0 }))
}

function withLead(rows: ContactRow[], value: string): ContactRow[] {
  const lead = leadOf(rows)
  return rows.map((row) => (row === lead && value ? { ...row, value } : row))
}
