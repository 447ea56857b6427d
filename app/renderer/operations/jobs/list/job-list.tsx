import { Clock, Plus } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { useAgentLabel } from '@/agents/use-agent-label'
import { useChannelInstances } from '@/channels/use-channel-instances'
import { cronPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type CronJob, isOverdue, nextRunOf } from '../cron-job'
import { DeleteJobDialog } from '../delete-job-dialog'
import { CronJobDialog } from '../form/create-job-dialog'
import { useCronJobChanges } from '../use-cron-job-changes'
import { useCronJobs } from '../use-cron-jobs'
import { filterCronJobs, sortCronJobs } from './arrange-jobs'
import { HealthBanner } from './health-banner'
import { JobFilters } from './job-filters'
import { CronJobCard, keyOf } from './job-row'
import { CRON_PAGE_SIZES, isFiltered } from './list-state'
import { useListState } from './use-list-state'
import { useNow } from './use-now'

const COLUMNS = ['name', 'runSchedule', 'status', 'deliveryChannel', 'actions'] as const

export function JobList() {
  const { t } = useTexts('cron')
  const { search } = useLocation()
  const { query, jobs, status } = useCronJobs()
  const changes = useCronJobChanges()
  const agentLabel = useAgentLabel()
  const channelTypes = useChannelTypes()
  const { state, changeFilters, clear, setPage, setPageSize } = useListState()
  const creation = useDialog()
  const deletion = useDialog<CronJob>()
  const hasNextRun = jobs.some((job) => nextRunOf(job) !== undefined)
  const nowMs = useNow(30_000, hasNextRun, query.dataUpdatedAt)

  const found = sortCronJobs(filterCronJobs(jobs, state, agentLabel), state.sortBy)
  const totalPages = Math.max(1, Math.ceil(found.length / state.pageSize))
  const page = Math.min(state.page, totalPages)
  const goToLastPage = useEffectEvent(() => setPage(totalPages))
  const isBeyondEnd = !!query.data && state.page > totalPages
  useEffect(() => {
    if (isBeyondEnd) goToLastPage()
  }, [isBeyondEnd])

  const createButton = (
    <Button type="button" onClick={() => creation.open(true)}>
      <Plus />
      {t('newJob')}
    </Button>
  )

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} />
            {createButton}
          </>
        }
      />
      <JobFilters state={state} onChange={changeFilters} onClear={clear} />
      <HealthBanner status={status} overdue={jobs.filter((job) => isOverdue(job, nowMs)).length} />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={5} />}
        isEmpty={() => found.length === 0}
        empty={
          isFiltered(state) ? (
            <EmptyState icon={Clock} title={t('noMatchTitle')} description={t('noMatchDescription')} onClear={clear} />
          ) : (
            <EmptyState
              icon={Clock}
              title={t('emptyTitle')}
              description={t('emptyDescription')}
              action={createButton}
            />
          )
        }
      >
        {() => (
          <Table>
            <TableHeader>
              <TableRow>
                {COLUMNS.map((column) => (
                  <TableHead key={column} actions={column === 'actions'}>
                    {t(`columns.${column}`)}
                  </TableHead>
                ))}
              </TableRow>
            </TableHeader>
            <TableBody>
              {found.slice((page - 1) * state.pageSize, page * state.pageSize).map((job) => (
                <CronJobCard
                  key={job.id}
                  job={job}
                  nowMs={nowMs}
                  to={cronPath(job.id) + search}
                  agent={agentLabel(job.agentId) ?? job.agentId}
                  channelTypes={channelTypes}
                  changes={changes}
                  onDelete={deletion.open}
                />
              ))}
            </TableBody>
          </Table>
        )}
      </DataState>
      <Pagination
        page={page}
        pageSize={state.pageSize}
        total={found.length}
        totalPages={totalPages}
        pageSizes={CRON_PAGE_SIZES}
        onPageChange={setPage}
        onPageSizeChange={setPageSize}
      />
      <CronJobDialog key={creation.opening} {...creation.dialog} onSubmit={changes.createJob.mutateAsync} />
      {deletion.subject && (
        <DeleteJobDialog
          {...deletion.dialog}
          job={deletion.subject}
          onConfirm={() => deletion.subject && changes.deleteJob.mutateAsync(deletion.subject.id)}
        />
      )}
    </div>
  )
}

function useChannelTypes(): ReadonlyMap<string, string> {
  const { instances } = useChannelInstances()
  return new Map(instances.map(({ name, channel_type }) => [keyOf(name), keyOf(channel_type)]))
}
