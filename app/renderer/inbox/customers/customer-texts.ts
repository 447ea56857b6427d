import type { Customer, CustomerContactPoint, CustomerShippingAddress } from './use-customers'

/** The first letters of the first and the last word; two letters of a single one. */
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

/** "12 Lê Lợi, Bến Nghé, Quận 1, Hồ Chí Minh" */
export function formatAddressLine(address: CustomerShippingAddress | undefined): string {
  const { address: street, commune, district, province } = address ?? {}
  return [street, commune, district, province]
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(', ')
}

/** "1990-05-17" as "17/05/1990"; anything else as it is stored. */
export function formatDateOfBirth(stored: string | undefined): string {
  const date = stored?.trim() ?? ''
  const parts = date.split('-')
  return parts.length === 3 && parts[0]?.length === 4 ? parts.reverse().join('/') : date
}

/** A stored gender as the forms name it. Other systems have words of their own, which stay as they are. */
export function genderWord(stored: string | undefined): string {
  const word = stored?.trim() ?? ''
  return ['male', 'female', 'other'].find((known) => known === word.toLowerCase()) ?? word
}

/** `tOr` is that of the caller's texts, which have a group `gender`. An unknown word shows itself. */
export function formatGenderLabel(gender: string | undefined, tOr: (key: string, otherwise: string) => string): string {
  return gender ? tOr(`gender.${gender.trim().toLowerCase()}`, gender) : ''
}

interface StaffMember {
  id: string
  uuid?: string
  username?: string
  display_name?: string
}

/** Who looks after a customer is stored as an id or as a name. */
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

/** What a tag filter offers: also the chosen tag when nobody has it any more. */
export function buildTagOptions(tags: readonly string[], current: string): string[] {
  return [...new Set([...tags, current.trim()])].filter(Boolean).sort((a, b) => a.localeCompare(b))
}

interface Summarized {
  conversationId: string
  summaryGeneratedAt?: string | null
}

/** One summary for each conversation, its latest, those with the latest first. Pages may overlap. */
export function mergeConversationSummaries<Summary extends Summarized>(
  pages: readonly (Summary[] | null)[],
): Summary[] {
  const latest = new Map<string, Summary>()
  for (const summary of pages.flatMap((page) => page ?? [])) {
    const kept = latest.get(summary.conversationId)
    if (!kept || (timeOf(summary) >= timeOf(kept) && hasTime(summary))) latest.set(summary.conversationId, summary)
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
