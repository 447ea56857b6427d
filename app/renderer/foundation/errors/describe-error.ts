import { type TextNamespaces, translator } from '../texts/translator'

/**
 * Returns a text for users about any error. Common errors have fixed texts: no connection, no permission, or a database
 * error, whose details must not leak. Other messages are returned unchanged, but cut to 200 characters.
 */
export function describeError(errorOrText: unknown, kinds = KINDS): string {
  const message = messageOf(errorOrText).trim()
  if (!message) return translator.t('common:errors.unknown')
  const status = statusOf(errorOrText)
  const lowerCase = message.toLowerCase()
  const aborted = status === undefined && lowerCase.includes('aborted')
  const kind = aborted
    ? NETWORK
    : kinds.find(({ pattern, statuses }) => pattern.test(lowerCase) || statuses.includes(status))
  if (kind) return translator.t(`common:errors.${kind.key}`)
  return message.length > MAX_LENGTH ? `${message.slice(0, MAX_LENGTH)}...` : message
}

/**
 * Like `describeError`, but keeps the messages of rejections, such as "Template not found". Use it where the exact
 * reason helps.
 */
export function quoteError(error: unknown): string {
  return describeError(error, TECHNICAL)
}

const MAX_LENGTH = 200

interface Kind {
  key: keyof TextNamespaces['common']['errors']
  pattern: RegExp
  statuses: (number | undefined)[]
}

const NETWORK: Kind = {
  key: 'network',
  pattern: /network error|failed to fetch|cannot connect to server|websocket not connected|connection closed before/,
  statuses: [],
}

/** The first match is used. "table" and "relation" match whole words only: an "executable" is no database error. */
const KINDS: Kind[] = [
  NETWORK,
  { key: 'timeout', pattern: /timeout|timed out|deadline exceeded/, statuses: [504] },
  { key: 'unauthorized', pattern: /unauthorized|token expired/, statuses: [401] },
  { key: 'forbidden', pattern: /forbidden/, statuses: [403] },
  { key: 'notFound', pattern: /not found/, statuses: [404] },
  { key: 'conflict', pattern: /duplicate key|unique constraint/, statuses: [409] },
  { key: 'serverError', pattern: /tenant_id|pg_|sql|\btable\b|\brelation\b|foreign key|insert into/, statuses: [500] },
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
