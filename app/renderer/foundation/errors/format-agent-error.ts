import { translator } from '../texts/translator'

/** What a person reads of a failed agent run, instead of the raw error of an AI service. Empty for no error. */
export function formatAgentError(raw: unknown): string {
  const text = typeof raw === 'string' ? raw : raw === undefined || raw === null ? '' : (JSON.stringify(raw) ?? '')
  if (!text.trim()) return ''
  const lowered = text.toLowerCase()
  const kind = KINDS.find(({ signs }) => signs.some((sign) => lowered.includes(sign)))
  return translator.t(`common:errors.${kind?.key ?? 'genericAgentFailure'}`)
}

/** The first match holds. */
const KINDS = [
  {
    key: 'contextOverflow',
    signs: [
      'context overflow',
      'context length exceeded',
      'maximum context length',
      'prompt exceeds max length',
      'prompt is too long',
      'request_too_large',
      'token limit exceeded',
      'too many tokens',
      'input is too long',
    ],
  },
  { key: 'rateLimit', signs: ['rate limit', 'too many requests', '429', 'insufficient_quota'] },
  { key: 'auth', signs: ['unauthorized', 'invalid api key', 'authentication error', '401', '403'] },
  { key: 'timeout', signs: ['timeout', 'deadline exceeded', 'request timed out'] },
  { key: 'overloaded', signs: ['overload', 'capacity', 'service busy', '529'] },
  { key: 'invalidRequest', signs: ['invalid_request', 'tool_call', 'function_call', 'malformed request'] },
] as const satisfies { key: string; signs: string[] }[]
