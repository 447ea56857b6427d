import { Download, X } from 'lucide-react'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { useAgentLabel } from '@/agents/use-agent-label'
import { useAgents } from '@/agents/use-agents'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { type UsageScope, useUsageFilterContext } from './usage-filters'
import { USAGE_PERIODS } from './usage-period'
import type { UsageBreakdownRow } from './use-usage-analytics'

interface UsageFilterBarProps {
  providers: UsageBreakdownRow[]
  channels: UsageBreakdownRow[]
  /** Undefined if there is nothing to export. */
  onExport?: () => void
  /** The selected data is still loading. An export would contain the previous data under the new period's name. */
  isExportLoading: boolean
}

export function UsageFilterBar({ providers, channels, onExport, isExportLoading }: UsageFilterBarProps) {
  const { t } = useTexts('usage')
  const { filters, setFilter, setPeriod, clearFilters, activeFilterCount } = useUsageFilterContext()
  const agents = useAgentChoices()
  // Usage records may contain the agent's key instead of its id.
  const agent = useAgents().agents.find(({ id, agent_key }) => [id, agent_key].includes(filters.agentId ?? ''))
  const agentLabel = useAgentLabel()
  const active: [name: keyof UsageScope, label: string, value: string | undefined][] = [
    ['provider', 'provider', filters.provider],
    ['model', 'model', filters.model],
    ['channel', 'channel', filters.channel],
    ['agentId', 'agent', agentLabel(filters.agentId) ?? filters.agentId],
  ]
  return (
    <div className="flex flex-col gap-3">
      <FilterBar>
        <SegmentedControl
          label={t('analytics.period')}
          value={filters.period}
          onChange={setPeriod}
          choices={USAGE_PERIODS.map(({ value, labelKey }) => ({ value, label: t(labelKey) }))}
        />
        {/* These wrap as a group if they don't fit beside the period. */}
        <div className="flex flex-wrap gap-2 max-sm:flex-nowrap">
          {agents.length > 0 && (
            <FilterSelect
              label={t('analytics.agent')}
              allLabel={t('analytics.allAgents')}
              value={agent?.id ?? filters.agentId ?? ''}
              onChange={(id) => setFilter('agentId', id)}
              choices={agents}
            />
          )}
          {providers.length > 0 && (
            <FilterSelect
              label={t('analytics.provider')}
              allLabel={t('analytics.allProviders')}
              value={filters.provider ?? ''}
              onChange={(name) => setFilter('provider', name)}
              choices={keysOf(providers)}
            />
          )}
          {channels.length > 0 && (
            <FilterSelect
              label={t('analytics.channel')}
              allLabel={t('analytics.allChannels')}
              value={filters.channel ?? ''}
              onChange={(name) => setFilter('channel', name)}
              choices={keysOf(channels)}
            />
          )}
          {onExport && (
            <Button type="button" variant="outline" loading={isExportLoading} onClick={onExport}>
              <Download />
              {t('analytics.exportCsv')}
            </Button>
          )}
        </div>
      </FilterBar>
      {activeFilterCount > 0 && (
        <div className="flex flex-wrap items-center gap-2 text-sm">
          <span className="text-muted-foreground">{t('analytics.activeFilters')}:</span>
          {active.map(
            ([name, label, value]) =>
              value && (
                <button
                  key={name}
                  ref={passFocusToNextRow}
                  type="button"
                  aria-label={t('analytics.removeFilter', { filter: `${label}: ${value}` })}
                  onClick={() => setFilter(name, '')}
                  className="flex items-center gap-1.5 rounded-md border border-border bg-surface px-2 py-0.5 hover:border-border-strong pointer-coarse:min-h-11"
                >
                  {label}: {value}
                  <X aria-hidden className="size-3.5 text-muted-foreground" />
                </button>
              ),
          )}
          <Button type="button" variant="ghost" size="sm" onClick={clearFilters}>
            {t('analytics.clearAll')}
          </Button>
        </div>
      )}
    </div>
  )
}

/** Rows without a key can't be used as a filter. */
const keysOf = (rows: UsageBreakdownRow[]) => rows.flatMap(({ key }) => key || [])
