import { History } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import { AIDataTime } from '../ai-data-time'
import { TabHeading } from '../tab-heading'
import { MAX_VERSIONS, useAIDataSchemaVersions } from '../use-ai-data'

/** The versions of a dataset's schema. */
export function HistoryTab({ datasetId }: { datasetId: string }) {
  const { t } = useTexts('ai-data')
  return (
    <section className="flex flex-col gap-3">
      <TabHeading title={t('history.title')} />
      <DataState
        query={useAIDataSchemaVersions(datasetId)}
        skeleton={<TableSkeleton rows={5} />}
        errorTitle={t('states.errorTitle')}
        isEmpty={(versions) => versions.length === 0}
        empty={
          <EmptyState icon={History} title={t('history.emptyTitle')} description={t('history.emptyDescription')} />
        }
      >
        {(versions) => (
          <>
            <ol className="divide-y divide-border rounded-lg border border-border bg-surface">
              {versions.map(({ id, revision, change_summary, created_at }) => (
                <li key={id} className="flex flex-wrap items-baseline justify-between gap-x-4 px-4 py-2.5 text-sm">
                  <div className="min-w-0">
                    <p className="font-medium">{t('history.schemaRevision', { revision })}</p>
                    <p className="wrap-anywhere text-muted-foreground">{change_summary || t('history.noSummary')}</p>
                  </div>
                  <span className="text-muted-foreground text-xs tabular-nums">
                    <AIDataTime time={created_at} />
                  </span>
                </li>
              ))}
            </ol>
            <TruncatedListNotice count={versions.length} limit={MAX_VERSIONS} />
          </>
        )}
      </DataState>
    </section>
  )
}
