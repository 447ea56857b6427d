import type { Customer, CustomerContactPoint, CustomerShippingAddress } from './use-customers'

/** The first letters of the first and the last word, or two letters of a single word. */
export function getCustomerInitials(name: string): string {
  const words = name.trim().split(/\s+/)
  const [first = '', last = ''] = [words[0], words.at(-1)]
  const letters = words.length > 1 ? [...first].slice(0, 1).concat([...last].slice(0, 1)) : [...first].slice(0, 2)
  return letters.join('').toLocaleUpperCase()
}

export function getPrimaryPhone({ phones, phone }: Pick<Customer, 'phones' | 'phone'>): string {
  return mainOf(phones)?.value.trim() || phone?.trim() || ''
}

export function getPrimaryEmail({ emails, email }: Pick<Customer, 'emails' | 'email'>): string {
  return mainOf(emails)?.value.trim() || email?.trim() || ''
}

function mainOf(points: CustomerContactPoint[] | null | undefined): CustomerContactPoint | undefined {
  const given = points?.filter(({ value }) => value?.trim()) ?? []
  return given.find(({ is_default }) => is_default) ?? given[0]
}

export function getDefaultAddress(addresses: CustomerShippingAddress[] | null | undefined) {
  return addresses?.find(({ is_default }) => is_default) ?? addresses?.[0]
}

/** Formats an address on one line: "12 Lê Lợi, Bến Nghé, Quận 1, Hồ Chí Minh". */
export function formatAddressLine(address: CustomerShippingAddress | undefined): string {
  const { address: street, commune, district, province } = address ?? {}
  return [street, commune, district, province]
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(', ')
}

/** Formats "1990-05-17" as "17/05/1990". Other formats are returned unchanged. */
export function formatDateOfBirth(stored: string | undefined): string {
  const date = stored?.trim() ?? ''
  const parts = date.split('-')
  return parts.length === 3 && parts[0]?.length === 4 ? parts.reverse().join('/') : date
}

/** Converts a stored gender to the value that the forms use. Words of other systems are returned unchanged. */
export function genderWord(stored: string | undefined): string {
  const word = stored?.trim() ?? ''
  return ['male', 'female', 'other'].find((known) => known === word.toLowerCase()) ?? word
}

/**
 * Translates a gender. `tOr` comes from the caller's namespace, which needs a group `gender`. Unknown words are
 * returned unchanged.
 */
export function formatGenderLabel(gender: string | undefined, tOr: (key: string, otherwise: string) => string): string {
  return gender ? tOr(`gender.${gender.trim().toLowerCase()}`, gender) : ''
}

interface StaffMember {
  id: string
  uuid?: string
  username?: string
  display_name?: string
}

/** The name of the staff member in charge of a customer, which is stored as an id or as a name. */
export function resolveStaffName(stored: string | null | undefined, staff: readonly StaffMember[] = []): string {
  const value = String(stored ?? '').trim()
  const member = staff.find(({ id, uuid, username, display_name }) =>
    [id, uuid, username, display_name].includes(value),
  )
  return (value && (member?.display_name || member?.username)) || value
}

export function splitVisibleTags(tags: readonly string[] | null | undefined, count = 3) {
  const visibleTags = tags?.slice(0, count) ?? []
  return { visibleTags, overflowCount: (tags?.length ?? 0) - visibleTags.length }
}

/** The options of a tag filter. They include the selected tag even if no customer has it any more. */
export function buildTagOptions(tags: readonly string[], current: string): string[] {
  return [...new Set([...tags, current.trim()])].filter(Boolean).sort((a, b) => a.localeCompare(b))
}

interface Summarized {
  conversationId: string
  summaryGeneratedAt?: string | null
}

/** The latest summary of each conversation, latest first. The pages may overlap. */
export function mergeConversationSummaries<Summary extends Summarized>(
  pages: readonly (Summary[] | null)[],
): Summary[] {
  const latest = new Map<string, Summary>()
  for (const summary of pages.flatMap((page) => page ?? [])) {
    const previous = latest.get(summary.conversationId)
    if (!previous || (timeOf(summary) >= timeOf(previous) && hasTime(summary)))
      latest.set(summary.conversationId, summary)
  }
  return [...latest.values()].sort(
    (a, b) => compare(timeOf(b), timeOf(a)) || compare(b.conversationId, a.conversationId),
  )
}

function timeOf({ summaryGeneratedAt }: Summarized): number {
  const time = Date.parse(summaryGeneratedAt ?? '')
  return Number.isNaN(time) ? Number.NEGATIVE_INFINITY : time
}

function hasTime(summary: Summarized): boolean {
  return timeOf(summary) !== Number.NEGATIVE_INFINITY
}

function compare<Value extends string | number>(a: Value, b: Value): number {
  return a === b ? 0 : a < b ? -1 : 1
}
