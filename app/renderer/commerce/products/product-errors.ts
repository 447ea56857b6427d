import { ApiError } from '@/foundation/connection/api-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { type TextNamespaces, translator } from '@/foundation/texts/translator'

type CommonError = keyof TextNamespaces['common']['errors']

/** Returns the message for a failed request of the catalogue. Error messages of the database are never shown. */
export function productCatalogErrorText(error: unknown): string {
  const text = getErrorMessage(error)
  const generic = translator.t('product-catalog:errors.generic')
  if (DATABASE_LEAK_PATTERN.test(text)) return generic
  // The server puts the error code into the message.
  const code = /\bproduct_catalog\.([a-z0-9_]+)\b/.exec(text)?.[1]
  if (code) return translator.tOr(`product-catalog:errors.${code}`, generic)
  if (/validation|must contain|characters/i.test(text)) return translator.t('product-catalog:errors.validation_failed')
  return commonErrorText(error, text) ?? generic
}

const DATABASE_LEAK_PATTERN =
  /\b(pq:|sql:|pg_|sqlstate|(relation|database|column|table|syntax error|foreign key|unique constraint)\b|(select|insert|update|delete|from|where)\s)/i

/** The shared message for errors that can occur anywhere, such as a missing connection or permission. */
function commonErrorText(error: unknown, text: string): string | undefined {
  const status = text.trim().toLowerCase()
  const key =
    (error instanceof ApiError && KEY_OF_CODE[error.code]) ||
    Object.entries(STATUS_TEXTS).find(([, texts]) => texts.includes(status))?.[0]
  if (key) return translator.t(`common:errors.${key as CommonError}`)
  return MAYBE_TRANSLATED.some((one) => translator.t(`common:errors.${one}`) === text) ? text : undefined
}

const KEY_OF_CODE: Record<string, CommonError> = {
  INTERNAL: 'serverError',
  UNAVAILABLE: 'serverError',
  UNAUTHORIZED: 'unauthorized',
  FORBIDDEN: 'forbidden',
  NOT_FOUND: 'notFound',
  RESOURCE_EXHAUSTED: 'rateLimit',
  AGENT_TIMEOUT: 'timeout',
  TIMEOUT: 'timeout',
  NETWORK_ERROR: 'network',
}

/** The messages of responses without a body. */
const STATUS_TEXTS: { [Key in CommonError]?: string[] } = {
  unauthorized: ['unauthorized', '401'],
  forbidden: ['forbidden', '403'],
  notFound: ['not found', '404'],
  rateLimit: ['too many requests', '429'],
  serverError: [
    'internal server error',
    'service unavailable',
    'bad gateway',
    'gateway timeout',
    ...['500', '502', '503', '504'],
  ],
}

/** `getErrorMessage` may already have returned the shared message of these errors. */
const MAYBE_TRANSLATED: CommonError[] = [
  'serverError',
  'rateLimit',
  'auth',
  'timeout',
  'overloaded',
  'network',
  'unauthorized',
  'forbidden',
  'notFound',
]
