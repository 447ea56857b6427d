import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

/** Refuses what number fields report as NaN, at any depth: a text that says no number is never saved. */
export function refuseUnreadable(values: unknown, context: z.RefinementCtx) {
  for (const path of unreadable(values))
    context.addIssue({ code: 'custom', path, message: translator.t('common:invalid.number') })
}

/** The one rule of a form that has no other. */
export const readable = z.unknown().superRefine(refuseUnreadable)

function unreadable(value: unknown, path: string[] = []): string[][] {
  if (Number.isNaN(value)) return [path]
  if (typeof value !== 'object' || !value) return []
  return Object.entries(value).flatMap(([name, inner]) => unreadable(inner, [...path, name]))
}
