import { Columns3, Plus, RefreshCw, Table2 } from 'lucide-react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { AIDataRecord, AIDataset } from '../ai-data'
import { FieldDialog } from '../schema/field-dialog'
import { TabHeading } from '../tab-heading'
import { useAIDataQuery } from '../use-ai-data'
import type { AIDataMutations } from '../use-ai-data-mutations'
import { RecordDialog } from './record-dialog'
import { MAX_RECORDS, type RecordView, toQueryBody } from './record-filter'
import { RecordGrid } from './record-grid'
import { RecordQueryBar } from './record-query-bar'
import { RevisionsDialog } from './revisions-dialog'

interface DataTabProps {
  dataset: AIDataset
  view: RecordView
  mutations: AIDataMutations
}

export function DataTab({ dataset, view, mutations }: DataTabProps) {
  const { t } = useTexts('ai-data')
  const { canWrite, canManage } = useRights()
  const fields = dataset.fields ?? []
  const hasFields = fields.some(({ archived }) => !archived)
  const body = toQueryBody(view.filter, fields)
  const query = useAIDataQuery(dataset.id, body)
  const refetch = () => body && query.refetch()
  const editing = useDialog<{ dataset: AIDataset; record?: AIDataRecord }>()
  const history = useDialog<{ datasetId: string; record: AIDataRecord }>()
  const { subject } = history
  const firstField = useDialog<{ datasetId: string }>()
  const edited = editing.subject?.record
  const listed = query.data?.find(({ id }) => id === edited?.id)
  const isFiltered = view.filter.field !== ''

  return (
    <section className="flex flex-col gap-3">
      <TabHeading
        title={t('data.title')}
        description={t('data.description')}
        actions={
          <>
            <Button type="button" variant="outline" onClick={refetch}>
              <RefreshCw />
              {t('actions.refreshData')}
            </Button>
            <Button type="button" disabled={!canWrite || !hasFields} onClick={() => editing.open({ dataset })}>
              <Plus />
              {t('actions.newRecord')}
            </Button>
          </>
        }
      />
      <RecordQueryBar fields={fields} {...view} onApply={refetch} />
      {!body && <EmptyState icon={Table2} title={t('common:invalid.number')} />}
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        errorTitle={t('states.errorTitle')}
        isEmpty={(records) => records.length === 0}
        empty={
          hasFields ? (
            <EmptyState
              icon={Table2}
              title={t('data.emptyTitle')}
              description={t(isFiltered ? 'common:noMatch' : 'data.emptyDescription')}
              onClear={isFiltered && (() => view.onFilter({ field: '', value: '' }))}
            />
          ) : (
            <EmptyState
              icon={Columns3}
              title={t('schema.emptyTitle')}
              description={t('schema.emptyDescription')}
              action={
                canManage && (
                  <Button type="button" onClick={() => firstField.open({ datasetId: dataset.id })}>
                    <Plus />
                    {t('actions.addField')}
                  </Button>
                )
              }
            />
          )
        }
      >
        {(records) => (
          <>
            <RecordGrid
              // Another dataset starts at its first row and column.
              key={dataset.id}
              fields={fields}
              records={records}
              canWrite={canWrite}
              revealed={view.revealed}
              onReveal={view.onReveal}
              onEdit={(record) => editing.open({ dataset, record })}
              onHistory={(record) => history.open({ datasetId: dataset.id, record })}
              onStatus={(record, action) => mutations.recordStatus.mutate({ datasetId: dataset.id, record, action })}
            />
            <TruncatedListNotice
              count={records.length}
              limit={MAX_RECORDS}
              total={isFiltered ? undefined : dataset.record_count}
            >
              {t('data.findOthers')}
            </TruncatedListNotice>
          </>
        )}
      </DataState>
      {editing.subject && (
        <RecordDialog
          key={editing.opening}
          {...editing.dialog}
          {...editing.subject}
          // The latest version in the grid. Not every server stores revisions for the changes of other users.
          record={listed ?? edited}
          {...mutations}
        />
      )}
      {firstField.subject && (
        <FieldDialog
          key={`field ${firstField.opening}`}
          {...firstField.dialog}
          {...firstField.subject}
          {...mutations}
        />
      )}
      {subject && (
        <RevisionsDialog
          key={`history ${history.opening}`}
          {...history.dialog}
          {...subject}
          canWrite={canWrite}
          onRestore={(revision, record) => mutations.recordRevisionRestore.mutate({ ...subject, revision, record })}
        />
      )}
    </section>
  )
}
