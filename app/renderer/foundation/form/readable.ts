import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

/** What a date field holds while a part of the date is missing. */
export const HALF_DATE = '????-??-??'

/** Refuses what number fields report as NaN, at any depth: a text that says no number is never saved. */
export function refuseUnreadable(values: unknown, context: z.RefinementCtx) {
  for (const path of pathsOf(values, Number.isNaN))
    context.addIssue({ code: 'custom', path, message: translator.t('common:invalid.number') })
}

/** The one rule of a form that has no other. */
export const readable = z.unknown().superRefine(refuseUnreadable)

/** No form saves half a date, whatever its rules: it would be none. */
export function halfDates(values: unknown) {
  return pathsOf(values, (value) => value === HALF_DATE).map((path) => ({
    path,
    message: translator.t('common:invalid.date'),
  }))
}

function pathsOf(value: unknown, isWanted: (value: unknown) => boolean, path: string[] = []): string[][] {
  if (isWanted(value)) return [path]
  if (typeof value !== 'object' || !value) return []
  return Object.entries(value).flatMap(([name, inner]) => pathsOf(inner, isWanted, [...path, name]))
}
