import { translator } from '../texts/translator'

/**
 * Returns a text for users about a failed agent run, instead of the raw error of the AI service. Empty if there is no
 * error.
 */
export function formatAgentError(raw: unknown): string {
  const text = typeof raw === 'string' ? raw : raw === undefined || raw === null ? '' : (JSON.stringify(raw) ?? '')
  if (!text.trim()) return ''
  const lowerCase = text.toLowerCase()
  const kind = KINDS.find(({ patterns }) => patterns.some((pattern) => lowerCase.includes(pattern)))
  return translator.t(`common:errors.${kind?.key ?? 'genericAgentFailure'}`)
}

/** The first match is used. */
const KINDS = [
  {
    key: 'contextOverflow',
    patterns: [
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
  { key: 'rateLimit', patterns: ['rate limit', 'too many requests', '429', 'insufficient_quota'] },
  { key: 'auth', patterns: ['unauthorized', 'invalid api key', 'authentication error', '401', '403'] },
  { key: 'timeout', patterns: ['timeout', 'deadline exceeded', 'request timed out'] },
  { key: 'overloaded', patterns: ['overload', 'capacity', 'service busy', '529'] },
  { key: 'invalidRequest', patterns: ['invalid_request', 'tool_call', 'function_call', 'malformed request'] },
] as const satisfies { key: string; patterns: string[] }[]
