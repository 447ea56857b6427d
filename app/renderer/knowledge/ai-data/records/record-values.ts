import { getOwn } from '@/foundation/data/is-equal'
import { parseNumber } from '@/foundation/format/parse-number'
import type { AIDataField, AIDataRecord, AIDataset } from '../ai-data'

/** The values of a record form: one text per field key. */
export type RecordFormValues = Record<string, string>

export function toRecordFormValues({ fields }: Pick<AIDataset, 'fields'>, record?: AIDataRecord): RecordFormValues {
  return Object.fromEntries(
    (fields ?? []).map((field) => [field.key, textOf(field, getOwn(record?.payload, field.key))]),
  )
}

function textOf({ type }: AIDataField, value: unknown): string {
  if (value === undefined || value === null) return ''
  // In a JSON field, a string needs its quotes. Otherwise the unchanged form would be invalid.
  return typeof value === 'string' && type !== 'json' ? value : JSON.stringify(value, null, 2)
}

/** Parses a stored number, or one that the user typed. Returns NaN if it is ambiguous or not a number. */
export function numberOf(text: string): number {
  return String(Number(text)) === text ? Number(text) : (parseNumber(text, 'any') ?? Number.NaN)
}

/** Converts a field's text to its value. Throws for invalid JSON. */
function toPayloadValue({ type }: Pick<AIDataField, 'type'>, text: string): unknown {
  if (text.trim() === '') return null
  if (type === 'number') return numberOf(text)
  if (type === 'boolean') return text === 'true'
  return type === 'json' ? JSON.parse(text) : text
}

/**
 * Converts the form's values for sending. Unedited values are sent as stored, even if they don't match the field's
 * type.
 */
export function toPayload(fields: AIDataField[], values: RecordFormValues, record?: AIDataRecord) {
  return Object.fromEntries(
    fields
      .filter(({ archived }) => !archived)
      .map((field) => {
        const { key } = field
        const text = getOwn(values, key) ?? ''
        const stored = getOwn(record?.payload, key)
        return [key, text === textOf(field, stored) ? (stored ?? null) : toPayloadValue(field, text)]
      }),
  )
}

export function formatRecordCell({ sensitive }: Pick<AIDataField, 'sensitive'>, value: unknown, isRevealed: boolean) {
  if (sensitive && !isRevealed) return '••••••'
  if (value === undefined || value === null) return '-'
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}
