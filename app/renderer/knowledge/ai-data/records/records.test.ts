import { expect, test } from 'vitest'
import type { AIDataField, AIDataFieldType } from '../ai-data'
import { fitFilter, NO_RECORD_FILTER, toQueryBody } from './record-filter'
import { formatRecordCell, toPayload, toRecordFormValues } from './record-values'

// Every object has something by this name.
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
  // Written by somebody who didn't keep to the schema: saving another field must not change it.
  ['boolean', 'yes', 'yes'],
  ['number', 'a dozen', 'a dozen'],
  ['text', { a: 1 }, '{\n  "a": 1\n}'],
])('a stored %s %j is shown, and saved as it was', (type, value, text) => {
  const fields = [field(type)]
  const values = toRecordFormValues({ fields }, record(value))
  expect(values).toEqual({ [KEY]: text })
  expect(toPayload(fields, values, record(value))).toEqual({ [KEY]: value })
})

test.each<[AIDataFieldType, string, unknown]>([
  ['text', '   ', null],
  ['text', ' a ', ' a '],
  ['number', '0', 0],
  // As the number field wrote it, and as a person writes over "before".
  ['number', '1.125', 1.125],
  ['number', '12,5', 12.5],
  ['number', '35.000', Number.NaN],
  ['boolean', '', null],
  ['boolean', 'false', false],
  ['json', '[1, null]', [1, null]],
  ['datetime', '2026-12-01T08:30', '2026-12-01T08:30'],
])('a %s typed as %j is sent as its value', (type, text, value) => {
  const values = { [KEY]: text }
  expect(toPayload([field(type)], values, record('before'))).toEqual({ [KEY]: value })
})

test('a record from before its field has nothing in it', () => {
  const fields = [field('text')]
  const older = { ...record(''), payload: {} }
  expect(toRecordFormValues({ fields }, older)).toEqual({ [KEY]: '' })
  expect(toPayload(fields, toRecordFormValues({ fields }, older), older)).toEqual({ [KEY]: null })
})

test('archived fields keep their column but are never written', () => {
  const archived = field('text', { archived: true })
  expect(toPayload([archived], { [KEY]: 'x' })).toEqual({})
  expect(formatRecordCell(archived, null, false)).toBe('-')
})

test('a sensitive value shows only when revealed', () => {
  const secret = field('text', { sensitive: true })
  expect(formatRecordCell(secret, null, false)).toBe('••••••')
  expect(formatRecordCell(secret, { a: 1 }, true)).toBe('{"a":1}')
})

test('a filter outlives its dataset only where the next one has its field', () => {
  const filter = { ...NO_RECORD_FILTER, field: 'shop', value: 'Quận 1', sortField: KEY }
  expect(toQueryBody(filter, [])).toEqual({
    filters: [{ field: 'shop', operator: 'contains', value: 'Quận 1' }],
    sort: [{ field: KEY, direction: 'asc' }],
    include_archived: false,
    limit: 100,
  })
  expect(toQueryBody(fitFilter(filter, { fields: [field('text')] }), [])).toMatchObject({
    filters: [],
    sort: [{ field: KEY }],
  })
  expect(fitFilter(filter, { fields: [field('text', { archived: true })] })).toEqual(NO_RECORD_FILTER)
})

test.each([
  ['12,5', 'gt', '12.5'],
  // Could be a thousand times as much.
  ['35.000', 'gt', undefined],
  ['35.000', 'contains', '35.000'],
  // Left over from another comparison.
  ['a dozen', 'is_null', 'a dozen'],
] as const)('records are compared with the number that "%s" means (%s)', (value, operator, sent) => {
  const body = toQueryBody({ ...NO_RECORD_FILTER, field: KEY, value, operator }, [field('number')])
  expect(body?.filters[0]?.value).toBe(sent)
})
