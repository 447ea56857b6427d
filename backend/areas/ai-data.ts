import { randomUUID } from 'node:crypto'
import Papa from 'papaparse'
import { getOwn } from '@/foundation/data/is-equal'
import { ambiguousReadings } from '@/foundation/format/parse-number'
import {
  AI_DATA_DEFAULT_LIMITS,
  type AIDataField,
  type AIDataQueryBody,
  type AIDataRecord,
  type AIDataRecordRevision,
  type AIDataSchemaVersion,
  type AIDataSettings,
} from '@/knowledge/ai-data/ai-data'
import { allow, byId, type Call, defineArea, notFound, pageOf, RequestError } from '../area'
import { type StoredDataset, sampleDatasets } from '../samples/ai-data'
import { fold } from '../search'

interface AIDataState {
  datasets: StoredDataset[]
  /** By dataset id, newest first. */
  versions: Map<string, AIDataSchemaVersion[]>
  /** By record id, newest first. */
  revisions: Map<string, AIDataRecordRevision[]>
  settings: AIDataSettings
}

type AIDataCall = Call<AIDataState>

const DATASET = '/v1/ai-data/datasets/:id'

/** Tables with typed fields, which people and assistants share. */
export const aiData = defineArea<AIDataState>({
  name: 'ai-data',
  seed: ({ id, slug }) => {
    const datasets = slug === 'lotus-coffee' ? sampleDatasets() : []
    return {
      datasets,
      versions: new Map(datasets.map((one) => [one.id, [firstVersion()]])),
      revisions: new Map(),
      settings: { ...AI_DATA_DEFAULT_LIMITS, tenant_id: id, source: 'product_default' },
    }
  },
  routes: {
    'GET /v1/ai-data/datasets': ({ state, query }) => {
      const search = fold(query.get('search') ?? '')
      const status = query.get('status') ?? 'all'
      const found = state.datasets.filter(
        (one) => (status === 'all' || one.status === status) && fold(`${one.name} ${one.slug}`).includes(search),
      )
      return { datasets: pageOf(found, query).map((one) => toResponse(one)), count: found.length }
    },
    'POST /v1/ai-data/datasets': allow('admin', (call) => {
      const { slug, name, description, fields } = call.params
      if (!slug || !name) throw new RequestError('INVALID_REQUEST', 'A dataset needs a name and a slug')
      if (call.state.datasets.some((one) => one.slug === slug))
        throw new RequestError('ALREADY_EXISTS', `There is a dataset "${slug}" already`)
      return toResponse(addDataset(call, { slug, name, description, fields }))
    }),
    [`GET ${DATASET}`]: (call) => {
      const dataset = find(call)
      return { dataset: { ...toResponse(dataset), fields: dataset.fields } }
    },
    [`PATCH ${DATASET}`]: allow('admin', (call) => {
      const { name, description } = call.params
      Object.assign(find(call), { name, description })
      notifyClients(call)
    }),
    [`POST ${DATASET}/archive`]: allow('admin', (call) => {
      Object.assign(find(call), { status: 'archived', archived_at: new Date().toISOString() })
      notifyClients(call)
    }),
    [`POST ${DATASET}/restore`]: allow('admin', (call) => {
      Object.assign(find(call), { status: 'active', archived_at: null })
      notifyClients(call)
    }),

    [`GET ${DATASET}/schema/versions`]: (call) => ({ versions: call.state.versions.get(find(call).id) ?? [] }),
    [`POST ${DATASET}/fields`]: allow('admin', (call) => {
      const { fields } = find(call)
      const field = call.params as AIDataField
      if (fields.some(({ key }) => key === field.key))
        throw new RequestError('ALREADY_EXISTS', `There is a field "${field.key}" already`)
      fields.push(field)
      recordSchemaVersion(call, `Added the field ${field.name}`)
    }),
    [`PATCH ${DATASET}/fields/:key`]: allow('admin', (call) => {
      const field = findField(call)
      const next = call.params as AIDataField
      const isUsed = find(call).records.some(({ payload }) => (getOwn(payload, field.key) ?? null) !== null)
      const isWider = ['text', 'long_text'].includes(next.type) && field.type !== 'json'
      if (next.type !== field.type && isUsed && !isWider)
        throw new RequestError(
          'FAILED_PRECONDITION',
          `Stored values of "${field.name}" don't fit the type ${next.type}`,
        )
      Object.assign(field, next, { key: field.key })
      recordSchemaVersion(call, `Changed the field ${field.name}`)
    }),
    [`POST ${DATASET}/fields/:key/archive`]: allow('admin', (call) => {
      const field = Object.assign(findField(call), { archived: true })
      recordSchemaVersion(call, `Archived the field ${field.name}`)
    }),
    [`POST ${DATASET}/fields/:key/restore`]: allow('admin', (call) => {
      const field = Object.assign(findField(call), { archived: false })
      recordSchemaVersion(call, `Restored the field ${field.name}`)
    }),

    // Queries are sent as POST requests, but only read data.
    [`POST ${DATASET}/query`]: allow('viewer', (call) => ({
      records: select(find(call), call.params as AIDataQueryBody),
    })),
    [`POST ${DATASET}/export.csv`]: allow('viewer', (call) => {
      const dataset = find(call)
      const columns = dataset.fields.filter(({ archived }) => !archived)
      const rows = select(dataset, call.params as AIDataQueryBody).map(({ payload }) =>
        columns.map((field) => toCsvValue(field, getOwn(payload, field.key))),
      )
      return new Response(`\ufeff${Papa.unparse({ fields: columns.map(({ key }) => key), data: rows })}`, {
        headers: { 'content-type': 'text/csv; charset=utf-8' },
      })
    }),
    [`POST ${DATASET}/records/batch`]: (call) => {
      const dataset = find(call)
      const given = (call.params.mutations ?? []) as Pick<AIDataRecord, 'payload'>[]
      for (const { payload } of given) checkPayload(dataset, payload)
      const records = given.map(({ payload }) => ({ id: randomUUID(), revision: 1, status: 'active', payload }))
      dataset.records.unshift(...records)
      for (const record of records) recordRevision(call.state, record, 'insert')
      notifyClients(call)
      return { records }
    },
    [`PATCH ${DATASET}/records/:record`]: (call) => {
      const payload = call.params.payload as Record<string, unknown>
      checkPayload(find(call), payload)
      return changeRecord(call, 'update', (record) => ({ payload: { ...record.payload, ...payload } }))
    },
    [`POST ${DATASET}/records/:record/archive`]: (call) =>
      changeRecord(call, 'archive', () => ({ status: 'archived' })),
    [`POST ${DATASET}/records/:record/restore`]: (call) => changeRecord(call, 'restore', () => ({ status: 'active' })),
    [`GET ${DATASET}/records/:record/revisions`]: (call) => ({
      revisions: revisionsOf(call.state, findRecord(call)).slice(0, Number(call.query.get('limit')) || 50),
    }),
    [`POST ${DATASET}/records/:record/revisions/:revision/restore`]: (call) => {
      const revisionToRestore = revisionsOf(call.state, findRecord(call)).find(
        ({ revision }) => revision === Number(call.path.revision),
      )
      if (!revisionToRestore) throw notFound('Revision')
      return changeRecord(call, 'revision_restore', () => ({ payload: revisionToRestore.payload }))
    },

    'GET /v1/ai-data/settings': ({ state }) => {
      const stored = state.datasets.reduce((sum, one) => sum + sizeOf(one), 0)
      const { max_datasets_per_team: datasets, max_total_storage_bytes_per_team: bytes } = state.settings
      const isOver = state.datasets.length > datasets || stored > bytes
      return { settings: state.settings, over_quota: isOver, usage: { storage_bytes: stored, over_quota: isOver } }
    },
    'PUT /v1/ai-data/settings': allow('admin', (call) => {
      const { source, tenant_id, ...limits } = call.params
      for (const [name, limit] of Object.entries(limits))
        if (!Number.isInteger(limit) || limit < 0)
          throw new RequestError('INVALID_REQUEST', `${name} must be a whole number of at least 0`)
      Object.assign(call.state.settings, limits, { source: 'tenant_override' })
      notifyClients(call)
    }),
    'DELETE /v1/ai-data/settings': allow('admin', (call) => {
      Object.assign(call.state.settings, AI_DATA_DEFAULT_LIMITS, { source: 'product_default' })
      notifyClients(call)
    }),
  },
})

const TOO_MANY_DATASETS = 'This workspace has as many datasets as its limits allow'

export function addDataset(
  call: Pick<AIDataCall, 'state' | 'send'>,
  given: Pick<StoredDataset, 'slug' | 'name'> & Partial<StoredDataset>,
): StoredDataset {
  const { state } = call
  if (state.datasets.length >= state.settings.max_datasets_per_team)
    throw new RequestError('RESOURCE_EXHAUSTED', TOO_MANY_DATASETS)
  const dataset: StoredDataset = {
    description: '',
    fields: [],
    records: [],
    ...given,
    id: randomUUID(),
    status: 'active',
    archived_at: null,
  }
  state.datasets.unshift(dataset)
  state.versions.set(dataset.id, [firstVersion()])
  notifyClients(call)
  return dataset
}

function toResponse({ fields, records, ...dataset }: StoredDataset) {
  return { ...dataset, record_count: records.length, storage_bytes: sizeOf({ records }) }
}

const sizeOf = ({ records }: Pick<StoredDataset, 'records'>) => Buffer.byteLength(JSON.stringify(records))

function find({ state, path }: AIDataCall): StoredDataset {
  return byId(state.datasets, path.id, 'Dataset')
}

function findField(call: AIDataCall): AIDataField {
  const field = find(call).fields.find(({ key }) => key === call.path.key)
  if (!field) throw notFound('Field')
  return field
}

function findRecord(call: AIDataCall): AIDataRecord {
  return byId(find(call).records, call.path.record, 'Record')
}

/** Makes all clients refetch the data. */
function notifyClients({ send }: Pick<AIDataCall, 'send'>) {
  send('ai_data.updated', {})
}

function firstVersion(): AIDataSchemaVersion {
  const time = new Date(Date.now() - 40 * 86_400_000).toISOString()
  return { id: randomUUID(), revision: 1, change_summary: '', created_at: time }
}

function recordSchemaVersion(call: AIDataCall, change_summary: string) {
  const versions = call.state.versions.get(find(call).id) ?? []
  const revision = (versions[0]?.revision ?? 0) + 1
  versions.unshift({ id: randomUUID(), revision, change_summary, created_at: new Date().toISOString() })
  call.state.versions.set(find(call).id, versions)
  notifyClients(call)
}

function recordRevision(state: AIDataState, record: AIDataRecord, change_kind: string) {
  const { revision, status, payload } = record
  const entry = { id: randomUUID(), revision, change_kind, status, payload, created_at: new Date().toISOString() }
  state.revisions.set(record.id, [entry, ...(state.revisions.get(record.id) ?? [])])
}

/** Returns the revisions of a record. Sample records have none, so their current state becomes the first one. */
function revisionsOf(state: AIDataState, record: AIDataRecord): AIDataRecordRevision[] {
  if (!state.revisions.has(record.id)) recordRevision(state, record, 'insert')
  return state.revisions.get(record.id) ?? []
}

function changeRecord(call: AIDataCall, kind: string, change: (record: AIDataRecord) => Partial<AIDataRecord>) {
  const record = findRecord(call)
  if (call.params.expected_revision !== record.revision)
    throw new RequestError(
      'FAILED_PRECONDITION',
      'Somebody has changed this record meanwhile. Open it again to see how it is now.',
      409,
    )
  revisionsOf(call.state, record)
  Object.assign(record, change(record), { revision: record.revision + 1 })
  recordRevision(call.state, record, kind)
  notifyClients(call)
  return record
}

/** Formats a value for the CSV export, so that the import can read it again. */
function toCsvValue({ type }: AIDataField, value: unknown) {
  if (value === undefined || value === null) return ''
  // "1.125" could also mean 1125, so it gets an unambiguous notation.
  if (typeof value === 'number') return ambiguousReadings(String(value))?.fraction ?? value
  return type === 'json' || typeof value === 'object' ? JSON.stringify(value) : value
}

function checkPayload({ fields }: StoredDataset, payload: Record<string, unknown>) {
  for (const { key, name, type, required, archived, options } of fields) {
    const value = getOwn(payload, key) ?? null
    if (archived || (value === null && !required)) continue
    if (value === null) throw new RequestError('INVALID_REQUEST', `${name} is required`)
    if (type === 'number' && typeof value !== 'number')
      throw new RequestError('INVALID_REQUEST', `${name} must be a number`)
    if (type === 'enum' && !options?.includes(String(value)))
      throw new RequestError('INVALID_REQUEST', `${name} has no option "${value}"`)
  }
}

function select({ fields, records }: StoredDataset, body: AIDataQueryBody): AIDataRecord[] {
  const { filters = [], sort = [], include_archived, limit } = body
  for (const { field } of [...filters, ...sort])
    if (!fields.some(({ key }) => key === field))
      throw new RequestError('INVALID_REQUEST', `This dataset has no field "${field}"`)
  const found = records.filter(
    (record) =>
      (include_archived || record.status === 'active') &&
      filters.every((filter) => matchesFilter(getOwn(record.payload, filter.field) ?? null, filter)),
  )
  const [order] = sort
  if (order) {
    const sign = order.direction === 'desc' ? -1 : 1
    found.sort((a, b) => sign * compare(getOwn(a.payload, order.field), getOwn(b.payload, order.field)))
  }
  return found.slice(0, limit || 100)
}

function matchesFilter(value: unknown, { operator, value: wanted }: AIDataQueryBody['filters'][number]): boolean {
  if (operator === 'is_null') return value === null
  const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
  if (operator === 'contains') return wanted === '' || (value !== null && fold(text).includes(fold(wanted)))
  if (operator === 'eq') return text === wanted
  if (operator === 'neq') return text !== wanted
  const order = compare(value, typeof value === 'number' ? Number(wanted) : wanted)
  return value !== null && (operator === 'gt' ? order > 0 : order < 0)
}

/** Compares two values. Missing values count as the largest. */
function compare(a: unknown, b: unknown): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b
  return String(a ?? '\uffff').localeCompare(String(b ?? '\uffff'))
}
