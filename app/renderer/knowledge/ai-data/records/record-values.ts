import { memberOf } from '@/foundation/data/is-equal'
import { readNumber } from '@/foundation/format/read-number'
import type { AIDataField, AIDataRecord, AIDataset } from '../ai-data'

/** What a person types into a record's form: one text for each field, by its key. */
export type RecordFormValues = Record<string, string>

export function toRecordFormValues({ fields }: Pick<AIDataset, 'fields'>, record?: AIDataRecord): RecordFormValues {
  return Object.fromEntries(
    (fields ?? []).map((field) => [field.key, textOf(field, memberOf(record?.payload, field.key))]),
  )
}

function textOf({ type }: AIDataField, value: unknown): string {
  if (value === undefined || value === null) return ''
  // A text in a JSON field needs its quotes, or the form couldn't be saved as it stands.
  return typeof value === 'string' && type !== 'json' ? value : JSON.stringify(value, null, 2)
}

/** The number that a field has written down, or that a person writes over a text. NaN for what is no number for sure. */
export function numberOf(text: string): number {
  return String(Number(text)) === text ? Number(text) : (readNumber(text, 'any') ?? Number.NaN)
}

/** The value that a text stands for. Throws for a text that is no JSON in a field that holds JSON. */
function toPayloadValue({ type }: Pick<AIDataField, 'type'>, text: string): unknown {
  if (text.trim() === '') return null
  if (type === 'number') return numberOf(text)
  if (type === 'boolean') return text === 'true'
  return type === 'json' ? JSON.parse(text) : text
}

/** What is sent of a form. Values that nobody touched go back as they are stored, also those that don't fit their type. */
export function toPayload(fields: AIDataField[], values: RecordFormValues, record?: AIDataRecord) {
  return Object.fromEntries(
    fields
      .filter(({ archived }) => !archived)
      .map((field) => {
        const { key } = field
        const text = memberOf(values, key) ?? ''
        const stored = memberOf(record?.payload, key)
        return [key, text === textOf(field, stored) ? (stored ?? null) : toPayloadValue(field, text)]
      }),
  )
}

/** The text of a cell. */
export function formatRecordCell({ sensitive }: Pick<AIDataField, 'sensitive'>, value: unknown, isRevealed: boolean) {
  if (sensitive && !isRevealed) return '••••••'
  if (value === undefined || value === null) return '-'
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}
