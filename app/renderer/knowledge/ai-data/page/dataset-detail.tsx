import { Archive, ArchiveRestore, ArrowLeft, Download, TriangleAlert } from 'lucide-react'
import { saveFile } from '@/foundation/files/save-file'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { formatBytes } from '@/foundation/format/numbers'
import { ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import type { LoadedData } from '@/foundation/ui/data-state'
import { IconLink } from '@/foundation/ui/icon-button'
import { RecordAction, RecordActions } from '@/foundation/ui/record-header'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { AI_DATA_DEFAULT_LIMITS, type AIDataSettings, type AIDataSettingsResponse, type AIDataset } from '../ai-data'
import { DatasetStatusCell } from '../dataset-status-cell'
import { ImportTab } from '../import/import-tab'
import type { DatasetImport } from '../import/use-dataset-import'
import { DataTab } from '../records/data-tab'
import { type RecordView, toQueryBody } from '../records/record-filter'
import { HistoryTab } from '../schema/history-tab'
import { SchemaTab } from '../schema/schema-tab'
import { SettingsTab } from '../settings/settings-tab'
import { type AIDataMutations, useExportRecords } from '../use-ai-data-mutations'

export type DatasetTab = 'data' | 'schema' | 'history' | 'import' | 'settings'

interface DatasetDetailProps {
  dataset: AIDataset
  tab: DatasetTab
  onTab: (tab: DatasetTab) => void
  mutations: AIDataMutations
  view: RecordView
  datasetImport: DatasetImport
  settings: LoadedData<AIDataSettingsResponse>
  edits: UseFormReturn<AIDataSettings>
}

export function DatasetDetail(props: DatasetDetailProps) {
  const { dataset, tab, onTab, mutations, view, datasetImport, settings, edits } = props
  const { t } = useTexts('ai-data')
  const { canManage } = useRights()
  const isOverQuota = settings.data?.over_quota || settings.data?.usage?.over_quota
  // The user's role may change while the tab is open.
  const shownTab = tab === 'settings' && !canManage ? 'data' : tab
  const maxRows = settings.data?.settings?.max_export_rows || AI_DATA_DEFAULT_LIMITS.max_export_rows
  return (
    <>
      <DatasetHeader
        dataset={dataset}
        mutations={mutations}
        exportBody={toQueryBody(view.filter, dataset.fields, maxRows)}
      />
      {isOverQuota && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertTitle>{t('detail.overQuotaTitle')}</AlertTitle>
          <AlertDescription>{t('detail.overQuotaDescription')}</AlertDescription>
        </Alert>
      )}
      <Tabs value={shownTab} onValueChange={onTab}>
        <TabsList>
          {(['data', 'schema', 'history', 'import'] as const).map((one) => (
            <TabsTrigger key={one} value={one}>
              {t(`tabs.${one}`)}
            </TabsTrigger>
          ))}
          {canManage && <TabsTrigger value="settings">{t('tabs.settings')}</TabsTrigger>}
        </TabsList>
        <TabsContent value="data">
          <DataTab dataset={dataset} view={view} mutations={mutations} />
        </TabsContent>
        <TabsContent value="schema">
          <SchemaTab dataset={dataset} mutations={mutations} />
        </TabsContent>
        <TabsContent value="history">
          <HistoryTab datasetId={dataset.id} />
        </TabsContent>
        <TabsContent value="import">
          <ImportTab {...datasetImport} />
        </TabsContent>
        {canManage && (
          <TabsContent value="settings">
            <SettingsTab query={settings} edits={edits} mutations={mutations} />
          </TabsContent>
        )}
      </Tabs>
    </>
  )
}

interface DatasetHeaderProps extends Pick<DatasetDetailProps, 'dataset' | 'mutations'> {
  exportBody: ReturnType<typeof toQueryBody>
}

function DatasetHeader({ dataset, mutations, exportBody }: DatasetHeaderProps) {
  const { t } = useTexts('ai-data')
  const { canManage } = useRights()
  const download = useExportRecords()
  const { id, name, slug, description, status, archived_at, record_count, storage_bytes } = dataset
  const isActive = status === 'active'

  async function exportRecords() {
    const file = exportBody && (await download.fetch({ id, body: exportBody }))
    if (file) saveFile(`${slug || 'ai-data'}.csv`, file)
  }

  return (
    <header className="flex items-start justify-between gap-x-3 md:flex-wrap md:gap-y-3">
      <IconLink
        to={ROUTES.AI_DATA}
        label={t('common:back')}
        className="-mt-1 -mr-1.5 -ml-2 pointer-coarse:-mt-2.5 xl:hidden"
      >
        <ArrowLeft />
      </IconLink>
      <div className="flex min-w-0 flex-1 flex-col gap-1 md:basis-72">
        <div className="flex flex-wrap items-start gap-x-3 gap-y-1">
          <h2 className="wrap-anywhere font-semibold text-lg leading-6">{name}</h2>
          <DatasetStatusCell status={status} archivedAt={archived_at} />
        </div>
        <div className="wrap-anywhere flex flex-wrap gap-x-3 text-muted-foreground text-sm tabular-nums">
          <span>{slug}</span>
          <span>{t('detail.records', { count: record_count ?? 0 })}</span>
          <span>{formatBytes(storage_bytes)}</span>
        </div>
        {description && <p className="wrap-anywhere max-w-prose text-muted-foreground text-sm">{description}</p>}
      </div>
      <RecordActions>
        <RecordAction
          icon={<Download />}
          label={t('actions.exportCsv')}
          disabledReason={exportBody ? undefined : t('common:invalid.number')}
          onClick={exportRecords}
        />
        <RecordAction
          icon={isActive ? <Archive /> : <ArchiveRestore />}
          label={t(isActive ? 'actions.archiveDataset' : 'actions.restoreDataset')}
          disabledReason={canManage ? undefined : t('common:errors.forbidden')}
          onClick={() => mutations.datasetStatus.mutate({ id, action: isActive ? 'archive' : 'restore' })}
        />
      </RecordActions>
    </header>
  )
}
