import type { UseQueryResult } from '@tanstack/react-query'
import { Plus, Webhook } from 'lucide-react'
import { useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { hookPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { RowList } from '@/foundation/ui/row-list'
import { SearchInput } from '@/foundation/ui/search-input'
import { RowListSkeleton } from '@/foundation/ui/skeleton'
import { HookRow } from '../hook-row'
import type { HookTask } from '../hook-task-dialogs'
import { HOOK_EVENTS, type Hook, type HookEvent, type HookScope } from '../use-hooks'

interface HookListProps {
  query: UseQueryResult<Hook[]>
  onStart: (task: HookTask) => void
}

export function HookList({ query, onStart }: HookListProps) {
  const { t } = useTexts('hooks')
  const [text, setText] = useState('')
  const [event, setEvent] = useState<HookEvent | ''>('')
  const [scope, setScope] = useState<HookScope | ''>('')
  const matchesSearch = createTextFilter(text)
  const matchesFilters = (hook: Hook) =>
    (!event || hook.event === event) &&
    (!scope || hook.scope === scope) &&
    matchesSearch(hook.event, hook.handler_type, hook.matcher)

  const isFiltered = !!(text || event || scope)

  function clear() {
    setText('')
    setEvent('')
    setScope('')
  }

  const createButton = (
    <Button type="button" onClick={() => onStart({ kind: 'create' })}>
      <Plus />
      {t('actions.create')}
    </Button>
  )

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('subtitle')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} />
            {createButton}
          </>
        }
      />
      <FilterBar search={<SearchInput value={text} onChange={setText} placeholder={t('filters.event')} />}>
        <FilterSelect label={t('filters.event')} value={event} onChange={setEvent} choices={HOOK_EVENTS} />
        <FilterSelect
          label={t('filters.scope')}
          value={scope}
          onChange={setScope}
          choices={['global', 'tenant', 'agent']}
        />
      </FilterBar>
      <DataState
        query={query}
        skeleton={<RowListSkeleton />}
        isEmpty={(hooks) => !hooks.some(matchesFilters)}
        empty={<EmptyState icon={Webhook} title={t('empty')} onClear={isFiltered && clear} action={createButton} />}
      >
        {(hooks) => (
          <RowList>
            {hooks.filter(matchesFilters).map((hook) => (
              <HookRow key={hook.id} hook={hook} to={hookPath(hook.id)} onStart={onStart} />
            ))}
          </RowList>
        )}
      </DataState>
    </div>
  )
}
