import { isEqual } from '@/foundation/data/is-equal'
import { type ContactRow, contactPoints, contactRows, mainValue, withOneDefault } from '../contact-points'
import { genderWord } from '../customer-texts'
import type { CustomerInput } from '../use-customer-changes'
import type { Customer, CustomerShippingAddress } from '../use-customers'

/** The values of the form. All fields are set; empty ones are empty strings. */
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
 * Builds the request body; for an edit, `stored` is the latest stored customer. An emptied gender is then sent as an
 * empty string, since the server keeps the value of an omitted field.
 */
export function buildCustomerInput(values: CustomerFormValues, stored?: Customer): CustomerInput {
  const before = customerFormValues(stored)
  const phones = contactPoints(values.phones, before.phones)
  const emails = contactPoints(values.emails, before.emails)
  // Keeps addresses that look empty here, because other systems may use other fields.
  const addresses = withOneDefault(values.shipping_addresses, before.shipping_addresses).filter(
    (address) => hasContent(address) || before.shipping_addresses.some((one) => isEqual(one, address)),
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
      province: textOrUndefined(address.province),
      district: textOrUndefined(address.district),
      commune: textOrUndefined(address.commune),
    })),
    gender: stored ? values.gender : textOrUndefined(values.gender),
    tags: values.tags,
    retail_details: {
      ...stored?.retail_details,
      date_of_birth: textOrUndefined(values.date_of_birth),
      referral_code: textOrUndefined(values.referral_code),
      is_block: values.is_block,
      assigned_user_name: textOrUndefined(values.assigned_user_name),
      level_name: textOrUndefined(values.level_name),
    },
  }
}

function hasContent(address: Required<CustomerShippingAddress>): boolean {
  const { recipient_name, recipient_phone, address: street, province, district, commune } = address
  return [recipient_name, recipient_phone, street, province, district, commune].some((text) => text.trim())
}

/** Undefined for an empty text, so that the field isn't sent. */
function textOrUndefined(text: string): string | undefined {
  return text.trim() || undefined
}

/** Adds an entry. The first one becomes the default. */
export function addEntry<Entry extends { is_default: boolean }>(entries: Entry[], entry: Omit<Entry, 'is_default'>) {
  return [...entries, { ...entry, is_default: entries.length === 0 } as Entry]
}

export function makeDefault<Entry extends { is_default: boolean }>(entries: Entry[], index: number): Entry[] {
  return entries.map((entry, position) => ({ ...entry, is_default: position === index }))
}
