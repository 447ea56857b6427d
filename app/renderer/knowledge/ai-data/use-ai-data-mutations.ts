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
  AIDataSettingsAnswer,
  AIDataset,
} from './ai-data'
import { AI_DATA, datasetAddress, importAddress, loadDataset, loadRecord, SETTINGS_ADDRESS } from './use-ai-data'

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
  const fieldAddress = (id: string, key: string) => `${datasetAddress(id)}/fields/${pathSegment(key)}`
  const recordAddress = ({ datasetId, record }: OfRecord) =>
    `${datasetAddress(datasetId)}/records/${pathSegment(record.id)}`

  return {
    datasetCreate: useChange({
      creates: true,
      send: (body: DatasetBody, { http }) => http.post('/v1/ai-data/datasets', body),
      ...ALL,
      done: t('toast.datasetCreated'),
      failed: t('toast.datasetCreateFailed'),
    }),
    datasetUpdate: useChange({
      send: ({ id, body }: { id: string; body: Partial<DatasetBody> }, { http }) =>
        http.patch(datasetAddress(id), body),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: t('toast.datasetUpdated'),
      failed: t('toast.datasetUpdateFailed'),
    }),
    datasetStatus: useChange({
      send: ({ id, action }: { id: string; action: StatusAction }, { http }) =>
        http.post(`${datasetAddress(id)}/${action}`, {}),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: (_, { action }) => t(action === 'archive' ? 'toast.datasetArchived' : 'toast.datasetRestored'),
      failed: t('toast.datasetStatusFailed'),
    }),
    fieldCreate: useChange({
      creates: true,
      send: ({ id, body }: { id: string; body: AIDataField }, { http }) =>
        http.post(`${datasetAddress(id)}/fields`, body),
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
        return http.patch(fieldAddress(id, key), bodyOver(now))
      },
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: t('toast.fieldUpdated'),
      failed: t('toast.fieldUpdateFailed'),
    }),
    fieldStatus: useChange({
      send: ({ id, key, action }: { id: string; key: string; action: StatusAction }, { http }) =>
        http.post(`${fieldAddress(id, key)}/${action}`, {}),
      writes: ({ id }) => ['dataset', id],
      ...ALL,
      done: (_, { action }) => t(action === 'archive' ? 'toast.fieldArchived' : 'toast.fieldRestored'),
      failed: t('toast.fieldStatusFailed'),
    }),
    recordCreate: useChange({
      creates: true,
      send: ({ datasetId, payload }: { datasetId: string; payload: Record<string, unknown> }, { http }) =>
        http.post(`${datasetAddress(datasetId)}/records/batch`, { action: 'insert', mutations: [{ payload }] }),
      ...ALL,
      done: t('toast.recordCreated'),
      failed: t('toast.recordCreateFailed'),
    }),
    recordUpdate: useChange({
      send: ({ payloadOver, ...of }: RecordUpdate, { http }) =>
        http.patch(recordAddress(of), { expected_revision: of.record.revision, payload: payloadOver(of.record) }),
      ...OF_RECORD,
      done: t('toast.recordUpdated'),
      failed: t('toast.recordUpdateFailed'),
    }),
    recordStatus: useChange({
      send: ({ action, ...of }: OfRecord & { action: StatusAction }, { http }) =>
        http.post(`${recordAddress(of)}/${action}`, { expected_revision: of.record.revision }),
      ...OF_RECORD,
      done: (_, { action }) => t(action === 'archive' ? 'toast.recordArchived' : 'toast.recordRestored'),
      failed: t('toast.recordStatusFailed'),
    }),
    recordRevisionRestore: useChange({
      send: ({ revision, ...of }: OfRecord & { revision: number }, { http }) =>
        http.post(`${recordAddress(of)}/revisions/${revision}/restore`, { expected_revision: of.record.revision }),
      ...OF_RECORD,
      done: t('toast.revisionRestored'),
      failed: t('toast.revisionRestoreFailed'),
    }),
    settingsSave: useChange({
      async send(settingsOver: (now: AIDataSettings) => AIDataSettings, { http }) {
        const { settings } = await http.get<AIDataSettingsAnswer>(SETTINGS_ADDRESS)
        return http.put(SETTINGS_ADDRESS, settingsOver(settings))
      },
      writes: ['dataset-limits'],
      ...ALL,
      done: t('toast.settingsSaved'),
      failed: t('toast.settingsSaveFailed'),
    }),
    settingsReset: useChange({
      send: (_, { http }) => http.delete(SETTINGS_ADDRESS),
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
        http.post(`${importAddress(id)}/infer`, { preview, mode: 'fallback' }),
      ...ALL,
      done: t('toast.importInferred'),
      failed: t('toast.importInferFailed'),
    }),
    importConfirm: useChange({
      send: ({ id, body }: { id: string; body: ImportConfirmBody }, { http }) =>
        http.post(`${importAddress(id)}/confirm`, body),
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
      const answer = await http.fetchAsMember(http.rawUrl(`${datasetAddress(id)}/export.csv`), {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(body),
      })
      return answer.ok ? readBlob(answer) : refuse(answer)
    },
    failed: t('toast.exportFailed'),
  })
}

/** Throws the server's error. The body of a failed file request may be plain text. */
async function refuse(answer: Response): Promise<never> {
  const text = (await answer.text().catch(lost)).trim()
  const isPlain = text !== '' && !/^[{<]/.test(text)
  return readJson(new Response(isPlain ? JSON.stringify({ message: text }) : text, answer))
}
