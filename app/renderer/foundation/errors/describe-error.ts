import { type TextNamespaces, translator } from '../texts/translator'

/**
 * What a person reads of a failure: a fixed text for the failures everybody meets (no connection, no permission, a
 * database error that must not leak), else the message itself, cut to 200 characters.
 */
export function describeError(errorOrText: unknown, kinds = KINDS): string {
  const message = messageOf(errorOrText).trim()
  if (!message) return translator.t('common:errors.unknown')
  const status = statusOf(errorOrText)
  const lowered = message.toLowerCase()
  const aborted = status === undefined && lowered.includes('aborted')
  const kind = aborted ? NETWORK : kinds.find(({ says, statuses }) => says.test(lowered) || statuses.includes(status))
  if (kind) return translator.t(`common:errors.${kind.key}`)
  return message.length > LONGEST ? `${message.slice(0, LONGEST)}...` : message
}

/** For a place that quotes the failure itself: only what means nothing to people, or must not leak, has a fixed text. */
export function quoteError(error: unknown): string {
  return describeError(error, TECHNICAL)
}

const LONGEST = 200

interface Kind {
  key: keyof TextNamespaces['common']['errors']
  says: RegExp
  statuses: (number | undefined)[]
}

const NETWORK: Kind = {
  key: 'network',
  says: /network error|failed to fetch|cannot connect to server|websocket not connected|connection closed before/,
  statuses: [],
}

/** The first match holds. "table" and "relation" are whole words: an "executable" is no database error. */
const KINDS: Kind[] = [
  NETWORK,
  { key: 'timeout', says: /timeout|timed out|deadline exceeded/, statuses: [504] },
  { key: 'unauthorized', says: /unauthorized|token expired/, statuses: [401] },
  { key: 'forbidden', says: /forbidden/, statuses: [403] },
  { key: 'notFound', says: /not found/, statuses: [404] },
  { key: 'conflict', says: /duplicate key|unique constraint/, statuses: [409] },
  { key: 'serverError', says: /tenant_id|pg_|sql|\btable\b|\brelation\b|foreign key|insert into/, statuses: [500] },
]

const TECHNICAL = KINDS.filter(({ key }) => !['unauthorized', 'forbidden', 'notFound'].includes(key))

interface Failure {
  message?: unknown
  status?: unknown
  response?: { status?: unknown; data?: { message?: unknown; error?: unknown } }
}

function messageOf(value: unknown): string {
  if (typeof value === 'string') return value
  if (typeof value !== 'object' || value === null) return ''
  const { message, response } = value as Failure
  const texts = value instanceof Error ? [message] : [response?.data?.message, response?.data?.error, message]
  return texts.find((text): text is string => typeof text === 'string' && text.trim() !== '') ?? ''
}

function statusOf(value: unknown): number | undefined {
  if (typeof value !== 'object' || value === null) return undefined
  const { response, status } = value as Failure
  return [response?.status, status].find((one): one is number => typeof one === 'number')
}
