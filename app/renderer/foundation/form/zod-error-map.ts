import type { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

/** The error message for schema rules that have none of their own, in the current language. */
export function zodErrorMap(issue: z.core.$ZodRawIssue): string {
  const { t } = translator
  switch (issue.code) {
    case 'too_small':
      if (issue.origin === 'string' || issue.origin === 'array')
        return Number(issue.minimum) <= 1
          ? t('common:invalid.required')
          : t('common:invalid.tooShort', { minimum: issue.minimum })
      return t('common:invalid.tooSmall', { minimum: issue.minimum })
    case 'too_big':
      return t(issue.origin === 'string' ? 'common:invalid.tooLong' : 'common:invalid.tooBig', {
        maximum: issue.maximum,
      })
    case 'invalid_format':
      if (issue.format === 'email') return t('common:invalid.email')
      if (issue.format === 'url') return t('common:invalid.url')
      return t('common:invalid.format')
    case 'invalid_type':
      if (issue.expected === 'int') return t('common:invalid.wholeNumber')
      if (issue.expected === 'number' && Number.isNaN(issue.input)) return t('common:invalid.number')
  }
  return t(isMissing(issue.input) ? 'common:invalid.required' : 'common:invalid.format')
}

function isMissing(input: unknown): boolean {
  return input === undefined || input === null || input === ''
}
