import type { UseQueryResult } from '@tanstack/react-query'
import { Bot } from 'lucide-react'
import { useState } from 'react'
import { quoteError } from '@/foundation/errors/describe-error'
import { usePagination } from '@/foundation/hooks/use-pagination'
import type { ContactMap } from '@/foundation/people/contact'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Pagination } from '@/foundation/ui/pagination'
import { RowList } from '@/foundation/ui/row-list'
import { CardSkeleton } from '@/foundation/ui/skeleton'
import type { Agent } from '../agent'
import type { AgentCallbacks } from './agent-actions'
import { AgentCard } from './agent-card'
import { AgentFilterBar } from './agent-filter-bar'
import { type AgentFilter, type AgentSortKey, filterAgents, NO_FILTER, sortAgents } from './agent-list-order'
import { AgentRow } from './agent-row'

interface AgentListProps {
  query: UseQueryResult<Agent[]>
  callbacksFor: (agent: Agent) => AgentCallbacks
}

/** The agents as cards or rows, with filters, sorting and pagination. */
export function AgentList({ query, callbacksFor }: AgentListProps) {
  const { t } = useTexts('agents')
  const agents = query.data ?? NO_AGENTS
  const [filter, setFilter] = useState(NO_FILTER)
  const [sort, setSort] = useState<AgentSortKey>('name_asc')
  const view = useUiStore((state) => state.agentsViewMode)
  const { contactMap } = useContactResolver(agents.map((agent) => agent.owner_id))
  const creatorNames = creatorNamesOf(agents, contactMap)
  const matching = sortAgents(filterAgents(agents, filter, creatorNames), sort)
  const { pageItems, pagination, setPage, setPageSize, resetPage } = usePagination(matching)

  function changeFilter(changes: Partial<AgentFilter>) {
    setFilter((current) => ({ ...current, ...changes }))
    resetPage()
  }

  function changeSort(next: AgentSortKey) {
    setSort(next)
    resetPage()
  }

  function clear() {
    changeFilter(NO_FILTER)
    setSort('name_asc')
  }

  return (
    <>
      <AgentFilterBar
        agents={agents}
        creatorNames={creatorNames}
        shown={matching.length}
        filter={filter}
        onFilter={changeFilter}
        sort={sort}
        onSort={changeSort}
      />
      <DataState
        query={query}
        errorTitle={(message) => t('list.loadFailed', { message })}
        describe={quoteError}
        skeleton={
          <div className={GRID}>
            {SKELETONS.map((key) => (
              <CardSkeleton key={key} />
            ))}
          </div>
        }
        isEmpty={() => matching.length === 0}
        empty={<NoAgents filtered={Object.values(filter).some(Boolean)} onClear={clear} />}
      >
        {() =>
          view === 'list' ? (
            <RowList>
              {pageItems.map((agent) => (
                <AgentRow
                  key={agent.id}
                  agent={agent}
                  creator={creatorNames.get(agent.owner_id ?? '')}
                  callbacks={callbacksFor(agent)}
                />
              ))}
            </RowList>
          ) : (
            <ul className={GRID}>
              {pageItems.map((agent) => (
                <AgentCard key={agent.id} agent={agent} callbacks={callbacksFor(agent)} />
              ))}
            </ul>
          )
        }
      </DataState>
      <Pagination {...pagination} onPageChange={setPage} onPageSizeChange={setPageSize} />
    </>
  )
}

const NO_AGENTS: Agent[] = []

/** Up to three columns, none too narrow for a name. */
const GRID = 'grid grid-cols-[repeat(auto-fill,minmax(min(100%,max(18rem,30%)),1fr))] gap-3'
const SKELETONS = [1, 2, 3, 4, 5, 6]

/** The names of the users who created agents, by user id. Unknown users are shown by their id. */
function creatorNamesOf(agents: Agent[], contacts: ContactMap): Map<string, string> {
  const ids = new Set(agents.map((agent) => agent.owner_id).filter((id): id is string => !!id))
  return new Map([...ids].map((id) => [id, contacts[id]?.display_name || contacts[id]?.username || id]))
}

function NoAgents({ filtered, onClear }: { filtered: boolean; onClear: () => void }) {
  const { t } = useTexts('agents')
  if (!filtered) return <EmptyState icon={Bot} title={t('list.emptyTitle')} description={t('list.emptyDescription')} />
  return (
    <EmptyState
      icon={Bot}
      title={t('list.noMatchTitle')}
      description={t('list.noMatchDescription')}
      onClear={onClear}
    />
  )
}
