import { Plus, Radio } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { useNavigate } from 'react-router'
import { channelPath, customerConnectionPath } from '@/foundation/routes'
import { lazyDialog } from '@/foundation/screens/lazy-dialog'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { RowList } from '@/foundation/ui/row-list'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { canRestart } from '../channel-health'
import type { ChannelInstance, ChannelPurpose } from '../channel-instance'
import { ChannelListRow } from '../channel-list-row'
import { CHANNEL_REAUTH_DIALOGS } from '../channel-reauth-dialogs'
import { CHANNEL_TYPE_NAMES, getChannelTypeLabel, REAUTH_CHANNEL_TYPES } from '../channel-types'
import { useChannelInstances } from '../use-channel-instances'
import { useChannels, useRefetchWhileConnecting } from '../use-channels'
import { ChannelMetrics } from './channel-metrics'
import { byUrgency, countTypes, type ListedChannel } from './channel-overview'

const CreateDialog = lazyDialog(() => import('../create/channel-instance-form-dialog'), 'ChannelInstanceFormDialog')

const ALL = 'all'

/** The workspace's channels with their health, optionally only those of one purpose. */
export function ChannelList({ purpose }: { purpose?: ChannelPurpose }) {
  const { t } = useTexts('channels')
  const navigate = useNavigate()
  const [search, setSearch] = useState('')
  const [type, setType] = useState(ALL)
  const [page, setPage] = useState(1)
  const [pageSize, setPageSize] = useState(20)
  const health = useChannels(useAuthStore((state) => state.tenantId))
  // Paged in the browser, because sorting by urgency and counting types need all channels.
  const filter = { search: search || undefined, purpose }
  const { query, instances, assignAgent, deleteInstance, restartInstance } = useChannelInstances(filter)
  const refetchWhileConnecting = useRefetchWhileConnecting()
  const creating = useDialog()
  const deleting = useDialog<ChannelInstance>()
  const signingIn = useDialog<ChannelInstance>()

  const channels = byUrgency(instances, health.channels)
  // The clicked filter is highlighted immediately, the rows follow.
  const rowsType = useDeferredValue(type)
  const matching = channels.filter(({ instance }) => rowsType === ALL || instance.channel_type === rowsType)
  const count = matching.length
  const totalPages = Math.max(1, Math.ceil(count / pageSize))
  // The page may no longer exist after a deletion or a filter change.
  if (page > totalPages && query.data && !query.isPlaceholderData) setPage(totalPages)
  const shown = matching.slice((page - 1) * pageSize, page * pageSize)
  const types = countTypes(instances)
  const pathOf = (id: string) => (purpose === 'customer' ? customerConnectionPath(id) : channelPath(id))

  // A toast shows the error.
  const restart = (id: string) => restartInstance.mutateAsync(id).then(refetchWhileConnecting, () => {})

  function showCreated({ id, channel_type }: ChannelInstance) {
    if (channel_type === 'facebook') navigate(`${pathOf(id)}?tab=credentials`)
    if (channel_type === 'api_chat') navigate(pathOf(id))
  }

  const addButton = (label: string) => (
    <Button type="button" onClick={() => creating.open(true)}>
      <Plus />
      {label}
    </Button>
  )
  const isSearching = search !== '' || type !== ALL
  const SignInDialog = CHANNEL_REAUTH_DIALOGS[signingIn.subject?.channel_type ?? '']

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t(purpose === 'customer' ? 'customerTitle' : 'title')}
        description={t(purpose === 'customer' ? 'customerDescription' : 'description')}
        actions={
          <>
            <RefreshButton refreshing={health.loading || query.isFetching} />
            {addButton(t(purpose === 'customer' ? 'addCustomerChannel' : 'addInternalChannel'))}
          </>
        }
      />
      {channels.length > 0 && <ChannelMetrics channels={channels} />}
      <FilterBar
        search={
          <SearchInput
            value={search}
            onChange={(text) => {
              setSearch(text)
              setPage(1)
            }}
            // Every search sends a request.
            delay={600}
            placeholder={t('searchPlaceholder')}
          />
        }
      >
        {/* The selected type stays, even without any channels, so that the user can deselect it. */}
        {(types.length > 1 || type !== ALL) && (
          <TypeFilter types={types} total={channels.length} selected={type} onSelect={setType} />
        )}
      </FilterBar>
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={() => matching.length === 0}
        empty={
          isSearching ? (
            <EmptyState
              icon={Radio}
              title={t('noMatchTitle')}
              description={t('noMatchDescription')}
              onClear={() => {
                setSearch('')
                setType(ALL)
              }}
            />
          ) : (
            <EmptyState
              icon={Radio}
              title={t('emptyTitle')}
              description={t('emptyDescription')}
              action={addButton(t(purpose === 'customer' ? 'addCustomerChannel' : 'addChannel'))}
            />
          )
        }
      >
        {() => (
          <>
            <RowList>
              {shown.map(({ instance, status }) => (
                <ListedRow
                  key={instance.id}
                  instance={instance}
                  status={status}
                  path={pathOf(instance.id)}
                  onAssign={assignAgent.mutate}
                  onSignIn={signingIn.open}
                  onRestart={restart}
                  onDelete={deleting.open}
                />
              ))}
            </RowList>
            <Pagination
              page={page}
              pageSize={pageSize}
              totalPages={totalPages}
              total={count}
              onPageChange={setPage}
              onPageSizeChange={(size) => {
                setPageSize(size)
                setPage(1)
              }}
            />
          </>
        )}
      </DataState>

      {creating.subject && (
        <CreateDialog
          key={`new ${creating.opening}`}
          open={creating.isOpen}
          onOpenChange={(open) => {
            creating.dialog.onOpenChange(open)
            refetchWhileConnecting()
          }}
          purpose={purpose ?? 'internal'}
          onCreated={showCreated}
        />
      )}
      <ConfirmDeleteDialog
        {...deleting.dialog}
        title={t('delete.title')}
        description={t('delete.description', { name: nameOf(deleting.subject) })}
        confirmValue={nameOf(deleting.subject)}
        confirmLabel={t('delete.confirmLabel')}
        onConfirm={() => deleting.subject && deleteInstance.mutateAsync(deleting.subject.id)}
      />
      {signingIn.subject && SignInDialog && (
        <SignInDialog
          key={`sign in ${signingIn.opening}`}
          {...signingIn.dialog}
          instanceId={signingIn.subject.id}
          instanceName={nameOf(signingIn.subject)}
          onSuccess={refetchWhileConnecting}
        />
      )}
    </div>
  )
}

interface ListedRowProps extends ListedChannel {
  path: string
  onAssign: ReturnType<typeof useChannelInstances>['assignAgent']['mutate']
  onSignIn: (instance: ChannelInstance) => void
  onRestart: (id: string) => Promise<void>
  onDelete: (instance: ChannelInstance) => void
}

/** Every row gets the same callbacks, so that only rows with changes re-render after a click. */
function ListedRow({ instance, status, path, onAssign, onSignIn, onRestart, onDelete }: ListedRowProps) {
  const navigate = useNavigate()
  const { id, channel_type, enabled } = instance
  return (
    <ChannelListRow
      instance={instance}
      status={status}
      onClick={() => navigate(path)}
      onUpdateAgent={(agent_id) => onAssign({ id, agent_id })}
      onAuth={REAUTH_CHANNEL_TYPES.has(channel_type) ? () => onSignIn(instance) : undefined}
      onRestart={canRestart(status, enabled) ? () => onRestart(id) : undefined}
      onDelete={() => onDelete(instance)}
    />
  )
}

function nameOf(instance: ChannelInstance | undefined): string {
  return instance?.display_name || instance?.name || ''
}

interface TypeFilterProps {
  types: [type: string, count: number][]
  total: number
  selected: string
  onSelect: (type: string) => void
}

function TypeFilter({ types, total, selected, onSelect }: TypeFilterProps) {
  const { t } = useTexts('channels')
  return (
    <div className="flex flex-wrap gap-1.5 max-sm:flex-nowrap max-sm:*:shrink-0">
      {[[ALL, total] as const, ...types].map(([type, count]) => (
        <button
          key={type}
          type="button"
          aria-pressed={type === selected}
          onClick={() => onSelect(type)}
          className="flex h-control-sm items-center rounded-full border border-border bg-surface px-2.5 text-sm tabular-nums transition-colors hover:border-input hover:bg-muted aria-pressed:border-primary aria-pressed:bg-brand-muted aria-pressed:text-brand"
        >
          {type === ALL ? t('filter.all') : (CHANNEL_TYPE_NAMES[type] ?? (type || getChannelTypeLabel(type)))} ({count})
        </button>
      ))}
    </div>
  )
}
