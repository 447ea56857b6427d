import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import Papa from 'papaparse'
import { isEqual } from '@/foundation/data/is-equal'
import { parseNumber } from '@/foundation/format/parse-number'
import type { AIDataField, AIDataFieldType, AIDataImportError } from '@/knowledge/ai-data/ai-data'
import { toDatasetSlug, toFieldKey } from '@/knowledge/ai-data/ai-data-display'
import { type Call, defineArea, notFound, pageOf, RequestError } from '../area'
import { hasMoreValues } from '../csv-row'
import type { StoredDataset } from '../samples/ai-data'
import { addDataset, aiData } from './ai-data'

interface StoredImport {
  id: string
  mediaId: string
  sheet: Sheet
  status: 'previewed' | 'queued' | 'running' | 'completed' | 'partial' | 'failed'
  provider: string
  errors: AIDataImportError[]
  done: number
  updatedAt: string
}

interface Sheet {
  name: string
  headers: string[]
  rows: Record<string, string>[]
}

const IMPORT = '/v1/ai-data/import'

/** Creates datasets from CSV files. For workbooks it uses a prepared sheet. */
export const aiDataImport = defineArea<{ operations: Map<string, StoredImport>; stepMs: number }>({
  name: 'ai-data-import',
  seed: () => ({ operations: new Map(), stepMs: 1500 }),
  routes: {
    [`POST ${IMPORT}/preview`]: async ({ state, request, stateOf }) => {
      const file = (await request.formData()).get('file')
      const { max_import_file_bytes: maxBytes } = stateOf(aiData).settings
      if (!(file instanceof File) || file.size > maxBytes)
        throw new RequestError(
          'INVALID_REQUEST',
          'The file is missing or larger than the limits of this workspace allow',
        )
      const sheet = await readFile(file)
      const stored: StoredImport = {
        id: randomUUID(),
        mediaId: randomUUID(),
        sheet,
        status: 'previewed',
        provider: '',
        errors: [],
        done: 0,
        updatedAt: new Date().toISOString(),
      }
      state.operations.set(stored.id, stored)
      return {
        operation: { id: stored.id, media_id: stored.mediaId },
        preview: { sheets: [{ name: sheet.name, headers: sheet.headers, sample: sheet.rows.slice(0, 5) }] },
        sheets: [describeSheet(stored)],
        notice: sheet.rows.length === 0 ? 'This file holds no rows.' : '',
      }
    },
    [`POST ${IMPORT}/:id/infer`]: ({ state, path, stateOf }) => {
      const stored = find(state.operations, path.id)
      stored.provider = 'lotus-gateway'
      return {
        operation_id: stored.id,
        fields: knownFields(stateOf(aiData), stored.sheet) ?? proposeFields(stored.sheet),
      }
    },
    [`POST ${IMPORT}/:id/confirm`]: (call) => {
      const stored = find(call.state.operations, call.path.id)
      if (stored.status !== 'previewed')
        throw new RequestError('FAILED_PRECONDITION', 'This import was confirmed already')
      if (call.params.media_id !== stored.mediaId) throw new RequestError('INVALID_REQUEST', 'This is another file')
      if (call.params.proposal && call.params.proposal.operation_id !== stored.id)
        throw new RequestError('INVALID_REQUEST', 'The proposal belongs to another import')
      updateProgress(call, stored, 'queued')
      setTimeout(
        () => updateProgress(call, stored, 'running', Math.floor(stored.sheet.rows.length / 2)),
        call.state.stepMs,
      ).unref()
      setTimeout(() => finish(call, stored), call.state.stepMs * 2).unref()
    },
    [`GET ${IMPORT}/:id`]: ({ state, path }) => {
      const stored = find(state.operations, path.id)
      const { status, provider, updatedAt } = stored
      return {
        operation: { status, provider, model: provider && 'schema-1', updated_at: updatedAt },
        sheets: [describeSheet(stored)],
      }
    },
    [`GET ${IMPORT}/:id/errors`]: ({ state, path, query }) => ({
      errors: pageOf(find(state.operations, path.id).errors, query),
    }),
  },
})

function find(operations: Map<string, StoredImport>, id = ''): StoredImport {
  const stored = operations.get(id)
  if (!stored) throw notFound('Import')
  return stored
}

function describeSheet({ id, sheet, status, done, errors }: StoredImport) {
  const failed = new Set(errors.map((error) => error.row_number)).size
  return {
    id: `${id}-1`,
    sheet_name: sheet.name,
    target_mode: 'create',
    import_mode: 'insert',
    status,
    processed_rows: done,
    total_rows: sheet.rows.length,
    succeeded_rows: Math.max(0, done - failed),
    failed_rows: failed,
  }
}

function updateProgress(
  { send }: Pick<Call<unknown>, 'send'>,
  stored: StoredImport,
  status: StoredImport['status'],
  done = 0,
) {
  Object.assign(stored, { status, done, updatedAt: new Date().toISOString() })
  send('ai_data.import.updated', { operation_id: stored.id })
}

/** Creates the dataset. Empty rows and rows with values of the wrong type become errors. */
function finish(call: Call<unknown>, stored: StoredImport) {
  const { sheet, errors } = stored
  const state = call.stateOf(aiData)
  const fields = knownFields(state, sheet) ?? proposeFields(sheet)
  const records = sheet.rows.flatMap((row, index) => {
    const values = readRow(row, sheet, fields)
    const invalidField = fields[values.indexOf(undefined)]
    if (hasMoreValues(row)) {
      errors.push({ id: randomUUID(), row_number: index + 2, message: 'The row has more values than there are titles' })
      return []
    }
    if (invalidField || values.every((value) => value === null)) {
      const message = invalidField ? `This is no ${invalidField.type}` : 'The row is empty'
      errors.push({ id: randomUUID(), row_number: index + 2, field_key: invalidField?.key, message })
      return []
    }
    const payload = Object.fromEntries(fields.map(({ key }, column) => [key, values[column]]))
    return [{ id: randomUUID(), revision: 1, status: 'active', payload }]
  })
  const base = toDatasetSlug(sheet.name) || 'import'
  const isTaken = (slug: string) => state.datasets.some((one) => one.slug === slug)
  let slug = base
  for (let number = 2; isTaken(slug); number++) slug = `${base}-${number}`
  try {
    addDataset({ state, send: call.send }, { slug, name: sheet.name, fields, records })
    updateProgress(call, stored, errors.length > 0 ? 'partial' : 'completed', sheet.rows.length)
  } catch (error) {
    errors.push({ id: randomUUID(), row_number: 1, message: (error as Error).message })
    updateProgress(call, stored, 'failed')
  }
}

/**
 * Returns the fields of the dataset that a file was exported from. Other files may have the same titles, so all values
 * must fit these fields too. Otherwise returns undefined.
 */
function knownFields({ datasets }: { datasets: StoredDataset[] }, sheet: Sheet): AIDataField[] | undefined {
  const schemas = datasets.map(({ fields }) => structuredClone(fields.filter(({ archived }) => !archived)))
  const keysOf = (fields: AIDataField[]) => fields.map(({ key }) => key)
  const known = schemas.find(
    (fields) =>
      isEqual(keysOf(fields), sheet.headers) &&
      sheet.rows.every((row) => !readRow(row, sheet, fields).includes(undefined)),
  )
  // Options that only occur in the file are added. Otherwise these records couldn't be saved again.
  return known?.map((field) =>
    field.type === 'enum'
      ? { ...field, options: [...new Set([...(field.options ?? []), ...valuesOf(sheet.rows, field.key)])] }
      : field,
  )
}

function valuesOf(rows: Sheet['rows'], title: string): string[] {
  return rows.map((row) => row[title]?.trim() ?? '').filter((value) => value !== '')
}

function proposeFields({ headers, rows }: Sheet): AIDataField[] {
  const keys: string[] = []
  return headers.map((title) => {
    let key = toFieldKey(title)
    // Accented letters become "_", so that "Tên" and "Tồn" would have the same key.
    for (let number = 2; keys.includes(key); number++) key = toFieldKey(`${title} ${number}`)
    keys.push(key)
    return { key, name: title, type: guessType(valuesOf(rows, title)), options: [] }
  })
}

/** Returns the type of most values. A single value of another type becomes an error of its row. */
function guessType(values: string[]): AIDataFieldType {
  const mostly = (test: (value: string) => boolean) =>
    values.length > 0 && values.filter(test).length > values.length / 2
  // A single "0901…", "A3" or "35.000" means that the column contains codes or ambiguous numbers.
  const mayCount = values.every((value) => isNumber(value) || !/\d/.test(value))
  if (mayCount && mostly(isNumber)) return 'number'
  if (mostly((value) => /^\d{4}-\d{2}-\d{2}$/.test(value))) return 'date'
  if (values.length > 0 && values.every(isBoolean)) return 'boolean'
  return 'text'
}

/** Whether a text is an unambiguous number in the notation of programs. */
const isNumber = (text: string) => /^-?(0|[1-9]\d*)(\.\d+)?$/.test(text) && !Number.isNaN(parseNumber(text, 'any'))
const isBoolean = (text: string) => /^(true|false)$/i.test(text)

function readRow(row: Record<string, string>, { headers }: Sheet, fields: AIDataField[]) {
  return fields.map(({ type }, column) => readValue(row[headers[column] ?? ''] ?? '', type))
}

/** Returns undefined if the text isn't of the type, and null if it is empty. */
function readValue(text: string, type: AIDataFieldType): unknown {
  const trimmed = text.trim()
  if (trimmed === '') return null
  if (type === 'number') return isNumber(trimmed) ? Number(trimmed) : undefined
  if (type === 'boolean') return isBoolean(trimmed) ? trimmed.toLowerCase() === 'true' : undefined
  if (type === 'enum') return trimmed
  if (type !== 'json') return text
  try {
    return JSON.parse(trimmed)
  } catch {
    return undefined
  }
}

async function readFile(file: File): Promise<Sheet> {
  const name = file.name.replace(/\.\w+$/, '')
  if (/\.xlsx$/i.test(file.name))
    return {
      name,
      headers: ['Name', 'Stock'],
      rows: [
        { Name: 'Beans', Stock: '12' },
        { Name: 'Milk', Stock: '40' },
      ],
    }
  if (!isUtf8(await file.arrayBuffer()))
    throw new RequestError('INVALID_REQUEST', 'This file is not in UTF-8. Save it as "CSV UTF-8" and try again.')
  const text = await file.text()
  const parse = (delimiter?: string) =>
    Papa.parse<Record<string, string>>(text, { header: true, skipEmptyLines: true, delimiter })
  const guessed = parse()
  // A file with a single column has no delimiter: commas and semicolons belong to the texts.
  const { data, meta } = guessed.meta.fields?.length === 1 ? parse(Papa.UNIT_SEP) : guessed
  return { name, headers: meta.fields ?? [], rows: data }
}
