import { Database, Plus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { aiDataPath, ROUTES } from '@/foundation/routes'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { BackLink } from '@/foundation/ui/back-link'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDatasetImport } from '../import/use-dataset-import'
import { useRecordView } from '../records/record-filter'
import { useSettingsEdits } from '../settings/settings-tab'
import { type DatasetFilter, useAIDataEvents, useAIDataSettings, useAIDataset, useAIDatasets } from '../use-ai-data'
import { useAIDataMutations } from '../use-ai-data-mutations'
import { CreateDatasetDialog } from './create-dataset-dialog'
import { DatasetDetail, type DatasetTab } from './dataset-detail'
import { DatasetList } from './dataset-list'

/**
 * The workspace's datasets, with the open one beside them. The state is kept here, so that it survives opening another
 * dataset.
 */
export function AIDataPage() {
  const { t } = useTexts('ai-data')
  const navigate = useNavigate()
  const { datasetId = '' } = useParams()
  const { canManage } = useRights()
  const [filter, setFilter] = useState<DatasetFilter>({ search: '', status: 'all', pageSize: 20 })
  const [tab, setTab] = useState<DatasetTab>('data')
  const [isCreating, setCreating] = useState(false)
  const list = useAIDatasets(filter)
  const openId = useOpenDataset(datasetId, list.query.data?.items[0]?.id)
  const query = useAIDataset(openId)
  const mutations = useAIDataMutations()
  const view = useRecordView(query.data)
  const datasetImport = useDatasetImport(mutations)
  const settings = useFreshRecord(useAIDataSettings())
  const edits = useSettingsEdits(settings)
  useAIDataEvents()
  usePublishRecordName((datasetId && query.data?.name) || '')
  // Unsaved limits are kept while the user opens other datasets.
  useUnsavedWarning(edits.isDirty, { keptUnder: ROUTES.AI_DATA, isSaving: edits.isSaving })

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        // Narrow screens show either the list or the open dataset.
        className={cn(datasetId && 'max-xl:hidden')}
        title={t('title')}
        description={t('description')}
        actions={
          <>
            <RefreshButton refreshing={list.query.isFetching} />
            <Button type="button" disabled={!canManage} onClick={() => setCreating(true)}>
              <Plus />
              {t('actions.newDataset')}
            </Button>
          </>
        }
      />
      <div className="grid items-start gap-5 xl:grid-cols-[25rem_minmax(0,1fr)]">
        <DatasetList
          className={cn(datasetId && 'max-xl:hidden')}
          list={list}
          filter={filter}
          onFilter={(changes) => setFilter({ ...filter, ...changes })}
          openId={openId}
          onOpen={(id) => navigate(aiDataPath(id))}
        />
        <div className={cn('flex min-w-0 flex-col gap-4', !datasetId && 'max-xl:hidden')}>
          {!query.data && (
            <div className="xl:hidden">
              <BackLink to={ROUTES.AI_DATA} />
            </div>
          )}
          {openId || list.query.isPending ? (
            <DataState query={query} skeleton={<TableSkeleton rows={10} />} errorTitle={t('states.errorTitle')}>
              {(dataset) => (
                <DatasetDetail
                  dataset={dataset}
                  tab={tab}
                  onTab={setTab}
                  mutations={mutations}
                  view={view}
                  datasetImport={datasetImport}
                  settings={settings}
                  edits={edits}
                />
              )}
            </DataState>
          ) : (
            <EmptyState
              icon={Database}
              title={t('detail.emptyTitle')}
              description={t('detail.emptyDescription')}
              className="rounded-lg border border-border bg-surface"
            />
          )}
        </div>
      </div>
      <CreateDatasetDialog open={isCreating} onOpenChange={setCreating} datasetCreate={mutations.datasetCreate} />
    </div>
  )
}

/**
 * Returns the dataset in the path, or else the first one in the list. That one stays open while the user pages through
 * the list.
 */
function useOpenDataset(named: string, first = ''): string {
  const [chosen, setChosen] = useState('')
  const next = named ? '' : chosen || first
  if (next !== chosen) setChosen(next)
  return named || next
}
