import { LayoutGrid, List } from 'lucide-react'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { SearchInput } from '@/foundation/ui/search-input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { ViewSwitch } from '@/foundation/ui/view-switch'
import type { Agent } from '../agent'
import { useAgentStatusLabel } from '../agent-status-badge'
import { AGENT_SORT_KEYS, type AgentFilter, type AgentSortKey, statusesOf } from './agent-list-order'

interface AgentFilterBarProps {
  agents: Agent[]
  /** The names of the users who created agents, by user id. */
  creatorNames: Map<string, string>
  /** The number of agents that match the filter. */
  shown: number
  filter: AgentFilter
  onFilter: (changes: Partial<AgentFilter>) => void
  sort: AgentSortKey
  onSort: (sort: AgentSortKey) => void
}

export function AgentFilterBar({ agents, creatorNames, shown, filter, onFilter, sort, onSort }: AgentFilterBarProps) {
  const { t } = useTexts('agents')
  const statusLabel = useAgentStatusLabel()
  const view = useUiStore((state) => state.agentsViewMode)
  const setView = useUiStore((state) => state.setAgentsViewMode)
  const count = agents.length > 0 && t('list.count', { filtered: shown, total: agents.length, count: agents.length })
  return (
    <div className="flex flex-wrap items-center gap-2">
      <FilterBar
        search={
          <SearchInput
            value={filter.search}
            onChange={(search) => onFilter({ search })}
            placeholder={t('list.searchPlaceholder')}
          />
        }
      >
        <FilterSelect
          label={t('list.typeFilter')}
          allLabel={t('list.allTypes')}
          choices={[
            { value: 'open', label: t('type.open') },
            { value: 'predefined', label: t('type.predefined') },
          ]}
          value={filter.type}
          onChange={(type) => onFilter({ type })}
        />
        <FilterSelect
          label={t('list.statusFilter')}
          allLabel={t('list.allStatuses')}
          // The selected status stays an option even if no agent has it any more.
          choices={statusesOf([...agents, { status: filter.status }]).map((value) => ({
            value,
            label: statusLabel(value),
          }))}
          value={filter.status}
          onChange={(status) => onFilter({ status })}
        />
        {creatorNames.size > 0 && (
          <FilterSelect
            label={t('list.creatorFilter')}
            allLabel={t('list.allCreators')}
            choices={[...creatorNames].map(([value, label]) => ({ value, label }))}
            value={filter.creator}
            onChange={(creator) => onFilter({ creator })}
          />
        )}
        <Select value={sort} onValueChange={onSort}>
          <SelectTrigger className="w-fit" aria-label={t('list.sortBy')}>
            <SelectValue placeholder={t('list.sortBy')} />
          </SelectTrigger>
          <SelectContent>
            {AGENT_SORT_KEYS.map((key) => (
              <SelectItem key={key} value={key}>
                {t(`list.sort.${key}`)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FilterBar>
      <div className="flex items-center gap-3 max-sm:w-full max-sm:justify-between sm:ml-auto">
        {count ? <h2 className="text-muted-foreground text-sm tabular-nums">{count}</h2> : <span />}
        <ViewSwitch
          label={t('list.view')}
          value={view}
          onChange={setView}
          views={VIEWS.map((one) => ({ ...one, label: t(one.label) }))}
        />
      </div>
    </div>
  )
}

const VIEWS = [
  { view: 'card', icon: LayoutGrid, label: 'list.cardView' },
  { view: 'list', icon: List, label: 'list.listView' },
] as const
