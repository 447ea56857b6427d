import type { Clients } from '@/foundation/connection/clients'
import { readBlob, readJson, throwLostResponse } from '@/foundation/connection/http-response'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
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

interface RecordTarget {
  datasetId: string
  /** The record that the user saw. The server rejects the write if another user has changed it since. */
  record: AIDataRecord
}

interface RecordUpdate extends RecordTarget {
  buildPayload: (stored: AIDataRecord) => Record<string, unknown>
}

const INVALIDATE_ALL = { invalidates: [AI_DATA] }
const RECORD_OPTIONS = {
  ...INVALIDATE_ALL,
  writes: ({ record }: RecordTarget) => ['dataset-record', record.id],
  rebase: async ({ datasetId, record }: RecordTarget, { http }: Clients) => ({
    record: await loadRecord(http, datasetId, record),
  }),
}

export type AIDataMutations = ReturnType<typeof useAIDataMutations>

/** The mutations for datasets, records, settings and imports. They show toasts for success and errors. */
export function useAIDataMutations() {
  const { t } = useTexts('ai-data')
  const fieldPath = (id: string, key: string) => `${datasetPath(id)}/fields/${pathSegment(key)}`
  const recordPath = ({ datasetId, record }: RecordTarget) =>
    `${datasetPath(datasetId)}/records/${pathSegment(record.id)}`

  return {
    datasetCreate: useAppMutation({
      creates: true,
      mutationFn: (body: DatasetBody, { http }) => http.post('/v1/ai-data/datasets', body),
      ...INVALIDATE_ALL,
      successToast: t('toast.datasetCreated'),
      errorToast: t('toast.datasetCreateFailed'),
    }),
    datasetUpdate: useAppMutation({
      mutationFn: ({ id, body }: { id: string; body: Partial<DatasetBody> }, { http }) =>
        http.patch(datasetPath(id), body),
      writes: ({ id }) => ['dataset', id],
      ...INVALIDATE_ALL,
      successToast: t('toast.datasetUpdated'),
      errorToast: t('toast.datasetUpdateFailed'),
    }),
    datasetStatus: useAppMutation({
      mutationFn: ({ id, action }: { id: string; action: StatusAction }, { http }) =>
        http.post(`${datasetPath(id)}/${action}`, {}),
      writes: ({ id }) => ['dataset', id],
      ...INVALIDATE_ALL,
      successToast: (_, { action }) => t(action === 'archive' ? 'toast.datasetArchived' : 'toast.datasetRestored'),
      errorToast: t('toast.datasetStatusFailed'),
    }),
    fieldCreate: useAppMutation({
      creates: true,
      mutationFn: ({ id, body }: { id: string; body: AIDataField }, { http }) =>
        http.post(`${datasetPath(id)}/fields`, body),
      writes: ({ id }) => ['dataset', id],
      ...INVALIDATE_ALL,
      successToast: t('toast.fieldCreated'),
      errorToast: t('toast.fieldCreateFailed'),
    }),
    fieldUpdate: useAppMutation({
      /** The server replaces the whole field, so the edits are merged into the latest stored version. */
      async mutationFn(
        { id, key, buildBody }: { id: string; key: string; buildBody: (stored: AIDataField) => AIDataField },
        { http },
      ) {
        const { fields } = await loadDataset(http, id)
        const stored = fields?.find((field) => field.key === key)
        if (!stored) throw new Error(t('common:errors.notFound'))
        return http.patch(fieldPath(id, key), buildBody(stored))
      },
      writes: ({ id }) => ['dataset', id],
      ...INVALIDATE_ALL,
      successToast: t('toast.fieldUpdated'),
      errorToast: t('toast.fieldUpdateFailed'),
    }),
    fieldStatus: useAppMutation({
      mutationFn: ({ id, key, action }: { id: string; key: string; action: StatusAction }, { http }) =>
        http.post(`${fieldPath(id, key)}/${action}`, {}),
      writes: ({ id }) => ['dataset', id],
      ...INVALIDATE_ALL,
      successToast: (_, { action }) => t(action === 'archive' ? 'toast.fieldArchived' : 'toast.fieldRestored'),
      errorToast: t('toast.fieldStatusFailed'),
    }),
    recordCreate: useAppMutation({
      creates: true,
      mutationFn: ({ datasetId, payload }: { datasetId: string; payload: Record<string, unknown> }, { http }) =>
        http.post(`${datasetPath(datasetId)}/records/batch`, { action: 'insert', mutations: [{ payload }] }),
      ...INVALIDATE_ALL,
      successToast: t('toast.recordCreated'),
      errorToast: t('toast.recordCreateFailed'),
    }),
    recordUpdate: useAppMutation({
      mutationFn: ({ buildPayload, ...target }: RecordUpdate, { http }) =>
        http.patch(recordPath(target), {
          expected_revision: target.record.revision,
          payload: buildPayload(target.record),
        }),
      ...RECORD_OPTIONS,
      successToast: t('toast.recordUpdated'),
      errorToast: t('toast.recordUpdateFailed'),
    }),
    recordStatus: useAppMutation({
      mutationFn: ({ action, ...target }: RecordTarget & { action: StatusAction }, { http }) =>
        http.post(`${recordPath(target)}/${action}`, { expected_revision: target.record.revision }),
      ...RECORD_OPTIONS,
      successToast: (_, { action }) => t(action === 'archive' ? 'toast.recordArchived' : 'toast.recordRestored'),
      errorToast: t('toast.recordStatusFailed'),
    }),
    recordRevisionRestore: useAppMutation({
      mutationFn: ({ revision, ...target }: RecordTarget & { revision: number }, { http }) =>
        http.post(`${recordPath(target)}/revisions/${revision}/restore`, { expected_revision: target.record.revision }),
      ...RECORD_OPTIONS,
      successToast: t('toast.revisionRestored'),
      errorToast: t('toast.revisionRestoreFailed'),
    }),
    settingsSave: useAppMutation({
      async mutationFn(buildSettings: (stored: AIDataSettings) => AIDataSettings, { http }) {
        const { settings } = await http.get<AIDataSettingsResponse>(SETTINGS_PATH)
        return http.put(SETTINGS_PATH, buildSettings(settings))
      },
      writes: ['dataset-limits'],
      ...INVALIDATE_ALL,
      successToast: t('toast.settingsSaved'),
      errorToast: t('toast.settingsSaveFailed'),
    }),
    settingsReset: useAppMutation({
      mutationFn: (_, { http }) => http.delete(SETTINGS_PATH),
      writes: ['dataset-limits'],
      ...INVALIDATE_ALL,
      successToast: t('toast.settingsReset'),
      errorToast: t('toast.settingsResetFailed'),
    }),
    importPreview: useLazyQuery({
      queryFn: (file: File, { http }) => {
        const form = new FormData()
        form.append('file', file)
        return http.upload<AIDataImportPreview>('/v1/ai-data/import/preview', form)
      },
      errorToast: t('toast.importPreviewFailed'),
    }),
    importInfer: useAppMutation({
      mutationFn: ({ id, preview }: { id: string; preview: object }, { http }) =>
        http.post(`${importPath(id)}/infer`, { preview, mode: 'fallback' }),
      ...INVALIDATE_ALL,
      successToast: t('toast.importInferred'),
      errorToast: t('toast.importInferFailed'),
    }),
    importConfirm: useAppMutation({
      mutationFn: ({ id, body }: { id: string; body: ImportConfirmBody }, { http }) =>
        http.post(`${importPath(id)}/confirm`, body),
      ...INVALIDATE_ALL,
      successToast: t('toast.importConfirmed'),
      errorToast: t('toast.importConfirmFailed'),
    }),
  }
}

/** Loads the records that match a query as a CSV file. */
export function useExportRecords() {
  const { t } = useTexts('ai-data')
  return useLazyQuery({
    queryFn: async ({ id, body }: { id: string; body: AIDataQueryBody }, { http }) => {
      const response = await http.fetchWithAuth(http.rawUrl(`${datasetPath(id)}/export.csv`), {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(body),
      })
      return response.ok ? readBlob(response) : throwServerError(response)
    },
    errorToast: t('toast.exportFailed'),
  })
}

/** Throws the server's error. The body of a failed file request may be plain text. */
async function throwServerError(response: Response): Promise<never> {
  const text = (await response.text().catch(throwLostResponse)).trim()
  const isPlain = text !== '' && !/^[{<]/.test(text)
  return readJson(new Response(isPlain ? JSON.stringify({ message: text }) : text, response))
}
