import type { Clients } from '@/foundation/connection/clients'
import { lost, readBlob, readJson } from '@/foundation/connection/http-answer'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useChange } from '@/foundation/data/use-change'
import { useReading } from '@/foundation/data/use-reading'
import { useTexts } from '@/foundation/texts/use-texts'
import type {
  AIDataField,
  AIDataImportPreview,
  AIDataQueryBody,
  AIDataRecord,
  AIDataSettings,
  AIDataSettingsResponse,
  AIDataset,
} from './ai-data'
import { AI_DATA, datasetPath, importPath, loadDataset, loadRecord, SETTINGS_PATH } from './use-ai-data'

/** The last segment of the request path. */
type StatusAction = 'archive' | 'restore'

interface DatasetBody extends Required<Pick<AIDataset, 'slug' | 'name' | 'description'>> {
  fields: AIDataField[]
  primary_key: string[]
}

interface ImportConfirmBody {
  media_id: string
  preview: object
  /** The server's latest proposal for the schema. If undefined, the preview's own schema is used. */
  proposal?: unknown
  target_mode: 'create'
  import_mode: 'insert'
}

interface OfRecord {
  datasetId: string
  /** The record that the user saw. The server rejects the write if another user has changed it since. */
  record: AIDataRecord
}

interface RecordUpdate extends OfRecord {
  payloadOver: (stored: AIDataRecord) => Record<string, unknown>
}

const ALL = { stale: [AI_DATA] }
const OF_RECORD = {
  ...ALL,
  writes: ({ record }: OfRecord) => ['dataset-record', record.id],
  rebase: async ({ datasetId, record }: OfRecord, { http }: Clients) => ({
    record: await loadRecord(http, datasetId, record),
  }),
}

export type AIDataMutations = ReturnType<typeof useAIDataMutations>

/** The mutations for datasets, records, settings and imports. They show toasts for success and errors. */
export function useAIDataMutations() {
  const { t } = useTexts('ai-data')
  const fieldPath = (id: string, key: string) => `${datasetPath(id)}/fields/${pathSegment(key)}`
  const recordPath = ({ datasetId, record }: OfRecord) => `${datasetPath(datasetId)}/records/${pathSegment(record.id)}`

  return {
    datasetCreate: useChange({
      creates: true,
      send: (body: DatasetBody, { http }) => http.post('/v1/ai-data/datasets', body),
      ...ALL,
      done: t('toast.datasetCreated'),
      failed: t('toast.datasetCreateFailed'),
    }),
    datasetUpdate: useChange({
      send: ({ id, body }: { id: string; body: Partial<DatasetBody> }, { http }) => http.patch(datasetPath(id), body),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: t('toast.datasetUpdated'),
      failed: t('toast.datasetUpdateFailed'),
    }),
    datasetStatus: useChange({
      send: ({ id, action }: { id: string; action: StatusAction }, { http }) =>
        http.post(`${datasetPath(id)}/${action}`, {}),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: (_, { action }) => t(action === 'archive' ? 'toast.datasetArchived' : 'toast.datasetRestored'),
      failed: t('toast.datasetStatusFailed'),
    }),
    fieldCreate: useChange({
      creates: true,
      send: ({ id, body }: { id: string; body: AIDataField }, { http }) => http.post(`${datasetPath(id)}/fields`, body),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: t('toast.fieldCreated'),
      failed: t('toast.fieldCreateFailed'),
    }),
    fieldUpdate: useChange({
      /** The server replaces the whole field, so the edits are merged into the latest stored version. */
      async send(
        { id, key, bodyOver }: { id: string; key: string; bodyOver: (now: AIDataField) => AIDataField },
        { http },
      ) {
        const { fields } = await loadDataset(http, id)
        const now = fields?.find((field) => field.key === key)
        if (!now) throw new Error(t('common:errors.notFound'))
        return http.patch(fieldPath(id, key), bodyOver(now))
      },
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: t('toast.fieldUpdated'),
      failed: t('toast.fieldUpdateFailed'),
    }),
    fieldStatus: useChange({
      send: ({ id, key, action }: { id: string; key: string; action: StatusAction }, { http }) =>
        http.post(`${fieldPath(id, key)}/${action}`, {}),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: (_, { action }) => t(action === 'archive' ? 'toast.fieldArchived' : 'toast.fieldRestored'),
      failed: t('toast.fieldStatusFailed'),
    }),
    recordCreate: useChange({
      creates: true,
      send: ({ datasetId, payload }: { datasetId: string; payload: Record<string, unknown> }, { http }) =>
        http.post(`${datasetPath(datasetId)}/records/batch`, { action: 'insert', mutations: [{ payload }] }),
      ...ALL,
      done: t('toast.recordCreated'),
      failed: t('toast.recordCreateFailed'),
    }),
    recordUpdate: useChange({
      send: ({ payloadOver, ...of }: RecordUpdate, { http }) =>
        http.patch(recordPath(of), { expected_revision: of.record.revision, payload: payloadOver(of.record) }),
      ...OF_RECORD,
      done: t('toast.recordUpdated'),
      failed: t('toast.recordUpdateFailed'),
    }),
    recordStatus: useChange({
      send: ({ action, ...of }: OfRecord & { action: StatusAction }, { http }) =>
        http.post(`${recordPath(of)}/${action}`, { expected_revision: of.record.revision }),
      ...OF_RECORD,
      done: (_, { action }) => t(action === 'archive' ? 'toast.recordArchived' : 'toast.recordRestored'),
      failed: t('toast.recordStatusFailed'),
    }),
    recordRevisionRestore: useChange({
      send: ({ revision, ...of }: OfRecord & { revision: number }, { http }) =>
        http.post(`${recordPath(of)}/revisions/${revision}/restore`, { expected_revision: of.record.revision }),
      ...OF_RECORD,
      done: t('toast.revisionRestored'),
      failed: t('toast.revisionRestoreFailed'),
    }),
    settingsSave: useChange({
      async send(settingsOver: (now: AIDataSettings) => AIDataSettings, { http }) {
        const { settings } = await http.get<AIDataSettingsResponse>(SETTINGS_PATH)
        return http.put(SETTINGS_PATH, settingsOver(settings))
      },
      writes: ['dataset-limits'],
      ...ALL,
      done: t('toast.settingsSaved'),
      failed: t('toast.settingsSaveFailed'),
    }),
    settingsReset: useChange({
      send: (_, { http }) => http.delete(SETTINGS_PATH),
      writes: ['dataset-limits'],
      ...ALL,
      done: t('toast.settingsReset'),
      failed: t('toast.settingsResetFailed'),
    }),
    importPreview: useReading({
      read: (file: File, { http }) => {
        const form = new FormData()
        form.append('file', file)
        return http.upload<AIDataImportPreview>('/v1/ai-data/import/preview', form)
      },
      failed: t('toast.importPreviewFailed'),
    }),
    importInfer: useChange({
      send: ({ id, preview }: { id: string; preview: object }, { http }) =>
        http.post(`${importPath(id)}/infer`, { preview, mode: 'fallback' }),
      ...ALL,
      done: t('toast.importInferred'),
      failed: t('toast.importInferFailed'),
    }),
    importConfirm: useChange({
      send: ({ id, body }: { id: string; body: ImportConfirmBody }, { http }) =>
        http.post(`${importPath(id)}/confirm`, body),
      ...ALL,
      done: t('toast.importConfirmed'),
      failed: t('toast.importConfirmFailed'),
    }),
  }
}

/** Loads the records that match a query as a CSV file. */
export function useExportRecords() {
  const { t } = useTexts('ai-data')
  return useReading({
    read: async ({ id, body }: { id: string; body: AIDataQueryBody }, { http }) => {
      const response = await http.fetchAsMember(http.rawUrl(`${datasetPath(id)}/export.csv`), {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(body),
      })
      return response.ok ? readBlob(response) : throwServerError(response)
    },
    failed: t('toast.exportFailed'),
  })
}

/** Throws the server's error. The body of a failed file request may be plain text. */
async function throwServerError(response: Response): Promise<never> {
  const text = (await response.text().catch(lost)).trim()
  const isPlain = text !== '' && !/^[{<]/.test(text)
  return readJson(new Response(isPlain ? JSON.stringify({ message: text }) : text, response))
}
