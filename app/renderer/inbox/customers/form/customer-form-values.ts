import { isEqual } from '@/foundation/data/is-equal'
import { type ContactRow, contactPoints, contactRows, mainValue, withOneDefault } from '../contact-points'
import { genderWord } from '../customer-texts'
import type { CustomerInput } from '../use-customer-changes'
import type { Customer, CustomerShippingAddress } from '../use-customers'

/** A customer as the form holds it: nothing is left out, and what is empty is an empty text. */
export interface CustomerFormValues {
  display_name: string
  gender: string
  tags: string[]
  date_of_birth: string
  referral_code: string
  is_block: boolean
  assigned_user_name: string
  level_name: string
  phones: ContactRow[]
  emails: ContactRow[]
  shipping_addresses: Required<CustomerShippingAddress>[]
}

export function customerFormValues(customer?: Customer): CustomerFormValues {
  const { date_of_birth, referral_code, is_block, assigned_user_name, level_name } = customer?.retail_details ?? {}
  return {
    display_name: customer?.display_name ?? '',
    gender: genderWord(customer?.gender),
    tags: customer?.tags ?? [],
    date_of_birth: date_of_birth ?? '',
    referral_code: referral_code ?? '',
    is_block: is_block ?? false,
    assigned_user_name: assigned_user_name ?? '',
    level_name: level_name ?? '',
    phones: contactRows(customer?.phones, customer?.phone),
    emails: contactRows(customer?.emails, customer?.email),
    shipping_addresses: (customer?.shipping_addresses ?? []).map((address) => ({
      ...address,
      recipient_name: address.recipient_name ?? '',
      recipient_phone: address.recipient_phone ?? '',
      address: address.address ?? '',
      province: address.province ?? '',
      district: address.district ?? '',
      commune: address.commune ?? '',
      is_default: address.is_default ?? false,
    })),
  }
}

/**
 * What is sent, for an edit over what is `stored`. A text that it has emptied must be named to be forgotten, so `gender`
 * is then sent empty.
 */
export function buildCustomerInput(values: CustomerFormValues, stored?: Customer): CustomerInput {
  const before = customerFormValues(stored)
  const phones = contactPoints(values.phones, before.phones)
  const emails = contactPoints(values.emails, before.emails)
  // Other systems needn't fill the fields that show here.
  const addresses = withOneDefault(values.shipping_addresses, before.shipping_addresses).filter(
    (address) => saysSomething(address) || before.shipping_addresses.some((one) => isEqual(one, address)),
  )
  return {
    display_name: values.display_name.trim(),
    email: mainValue(emails),
    phone: mainValue(phones),
    phones,
    emails,
    shipping_addresses: addresses.map((address) => ({
      ...address,
      recipient_name: address.recipient_name.trim(),
      recipient_phone: address.recipient_phone.trim(),
      address: address.address.trim(),
      province: given(address.province),
      district: given(address.district),
      commune: given(address.commune),
    })),
    gender: stored ? values.gender : given(values.gender),
    tags: values.tags,
    retail_details: {
      ...stored?.retail_details,
      date_of_birth: given(values.date_of_birth),
      referral_code: given(values.referral_code),
      is_block: values.is_block,
      assigned_user_name: given(values.assigned_user_name),
      level_name: given(values.level_name),
    },
  }
}

function saysSomething(address: Required<CustomerShippingAddress>): boolean {
  const { recipient_name, recipient_phone, address: street, province, district, commune } = address
  return [recipient_name, recipient_phone, street, province, district, commune].some((text) => text.trim())
}

/** A field without a value isn't sent. */
function given(text: string): string | undefined {
  return text.trim() || undefined
}

/** Adds an entry, which is the default one when it is the first. */
export function addEntry<Entry extends { is_default: boolean }>(entries: Entry[], entry: Omit<Entry, 'is_default'>) {
  return [...entries, { ...entry, is_default: entries.length === 0 } as Entry]
}

export function makeDefault<Entry extends { is_default: boolean }>(entries: Entry[], index: number): Entry[] {
  return entries.map((entry, place) => ({ ...entry, is_default: place === index }))
}
