import { expect, test } from 'vitest'
import type { AIDataField, AIDataFieldType } from '../ai-data'
import { adaptFilter, NO_RECORD_FILTER, toQueryBody } from './record-filter'
import { formatRecordCell, toPayload, toRecordFormValues } from './record-values'

// All objects inherit a property with this name.
const KEY = 'constructor'
const field = (type: AIDataFieldType, more: Partial<AIDataField> = {}): AIDataField => ({
  key: KEY,
  name: 'Value',
  type,
  ...more,
})
const record = (value: unknown) => ({ id: 'r', revision: 1, status: 'active', payload: { [KEY]: value } })

test.each<[AIDataFieldType, unknown, string]>([
  ['text', '  two blanks  ', '  two blanks  '],
  ['number', 0, '0'],
  ['boolean', false, 'false'],
  ['json', { a: [1] }, '{\n  "a": [\n    1\n  ]\n}'],
  ['json', 'plain', '"plain"'],
  ['text', null, ''],
  // Written by a client that ignored the schema. Saving another field must not change it.
  ['boolean', 'yes', 'yes'],
  ['number', 'a dozen', 'a dozen'],
  ['text', { a: 1 }, '{\n  "a": 1\n}'],
])('shows the stored %s %j as %j, and saves it unchanged', (type, value, text) => {
  const fields = [field(type)]
  const values = toRecordFormValues({ fields }, record(value))
  expect(values).toEqual({ [KEY]: text })
  expect(toPayload(fields, values, record(value))).toEqual({ [KEY]: value })
})

test.each<[AIDataFieldType, string, unknown]>([
  ['text', '   ', null],
  ['text', ' a ', ' a '],
  ['number', '0', 0],
  // The format of the number field, then numbers that a user types in place of "before".
  ['number', '1.125', 1.125],
  ['number', '12,5', 12.5],
  ['number', '35.000', Number.NaN],
  ['boolean', '', null],
  ['boolean', 'false', false],
  ['json', '[1, null]', [1, null]],
  ['datetime', '2026-12-01T08:30', '2026-12-01T08:30'],
])('converts the typed %s %j to %j', (type, text, value) => {
  const values = { [KEY]: text }
  expect(toPayload([field(type)], values, record('before'))).toEqual({ [KEY]: value })
})

test('shows no value for a field that was added after the record', () => {
  const fields = [field('text')]
  const older = { ...record(''), payload: {} }
  expect(toRecordFormValues({ fields }, older)).toEqual({ [KEY]: '' })
  expect(toPayload(fields, toRecordFormValues({ fields }, older), older)).toEqual({ [KEY]: null })
})

test('shows archived fields, but never writes them', () => {
  const archived = field('text', { archived: true })
  expect(toPayload([archived], { [KEY]: 'x' })).toEqual({})
  expect(formatRecordCell(archived, null, false)).toBe('-')
})

test('shows a sensitive value only when it is revealed', () => {
  const secret = field('text', { sensitive: true })
  expect(formatRecordCell(secret, null, false)).toBe('••••••')
  expect(formatRecordCell(secret, { a: 1 }, true)).toBe('{"a":1}')
})

test('keeps the filter for another dataset only if that has the same field', () => {
  const filter = { ...NO_RECORD_FILTER, field: 'shop', value: 'Quận 1', sortField: KEY }
  expect(toQueryBody(filter, [])).toEqual({
    filters: [{ field: 'shop', operator: 'contains', value: 'Quận 1' }],
    sort: [{ field: KEY, direction: 'asc' }],
    include_archived: false,
    limit: 100,
  })
  expect(toQueryBody(adaptFilter(filter, { fields: [field('text')] }), [])).toMatchObject({
    filters: [],
    sort: [{ field: KEY }],
  })
  expect(adaptFilter(filter, { fields: [field('text', { archived: true })] })).toEqual(NO_RECORD_FILTER)
})

test.each([
  ['12,5', 'gt', '12.5'],
  // Ambiguous: 35 or 35,000.
  ['35.000', 'gt', undefined],
  ['35.000', 'contains', '35.000'],
  // Left over from another comparison.
  ['a dozen', 'is_null', 'a dozen'],
] as const)('sends the number "%s" for the comparison "%s" as %s', (value, operator, sent) => {
  const body = toQueryBody({ ...NO_RECORD_FILTER, field: KEY, value, operator }, [field('number')])
  expect(body?.filters[0]?.value).toBe(sent)
})
