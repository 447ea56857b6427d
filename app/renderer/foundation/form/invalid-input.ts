import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

/** The value of a date field while a part of the date is missing. */
export const INCOMPLETE_DATE = '????-??-??'

/**
 * Adds an issue for each NaN, at any level: the value of a number field whose text isn't a number. Call it in
 * `superRefine` if the schema doesn't check these fields by `z.number()`.
 */
export function rejectNaN(values: unknown, context: z.RefinementCtx) {
  for (const path of pathsOf(values, Number.isNaN))
    context.addIssue({ code: 'custom', path, message: translator.t('common:invalid.number') })
}

/** The schema of forms that have none of their own. */
export const noNaNSchema = z.unknown().superRefine(rejectNaN)

/** The issues of incomplete dates, which all forms reject in addition to their schema. */
export function incompleteDateIssues(values: unknown) {
  return pathsOf(values, (value) => value === INCOMPLETE_DATE).map((path) => ({
    path,
    message: translator.t('common:invalid.date'),
  }))
}

function pathsOf(value: unknown, isWanted: (value: unknown) => boolean, path: string[] = []): string[][] {
  if (isWanted(value)) return [path]
  if (typeof value !== 'object' || !value) return []
  return Object.entries(value).flatMap(([name, inner]) => pathsOf(inner, isWanted, [...path, name]))
}
