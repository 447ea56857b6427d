import { useAgentChoices } from '@/agents/use-agent-choices'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { SearchInput } from '@/foundation/ui/search-input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { CRON_SORTS, type CronListState, isFiltered, RESULT_FILTERS } from './list-state'

interface JobFiltersProps {
  state: CronListState
  onChange: (changes: Partial<CronListState>) => void
  onClear: () => void
}

export function JobFilters({ state, onChange, onClear }: JobFiltersProps) {
  const { t } = useTexts('cron')
  const agents = useAgentChoices()
  // `SearchInput` also reports the text that it was given. That must not reset the list to its first page.
  const search = (text: string) => text.trim() !== state.search.trim() && onChange({ search: text })
  return (
    <FilterBar search={<SearchInput value={state.search} onChange={search} placeholder={t('searchPlaceholder')} />}>
      <FilterSelect
        label={t('filters.agent')}
        allLabel={t('filters.allAgents')}
        value={state.agent}
        onChange={(agent) => onChange({ agent })}
        choices={agents}
      />
      <FilterSelect
        label={t('filters.enabled')}
        allLabel={t('filters.allStates')}
        value={state.enabled}
        onChange={(enabled) => onChange({ enabled })}
        choices={[
          { value: 'enabled', label: t('filters.enabledOnly') },
          { value: 'disabled', label: t('filters.disabledOnly') },
        ]}
      />
      <FilterSelect
        label={t('filters.result')}
        allLabel={t('filters.allResults')}
        value={state.result}
        onChange={(result) => onChange({ result })}
        choices={RESULT_FILTERS.map((value) => ({
          value,
          label: t(value === 'unknown' ? 'filters.unknownResult' : `status.${value}`),
        }))}
      />
      <Select value={state.sortBy} onValueChange={(sortBy) => onChange({ sortBy })}>
        <SelectTrigger className="w-fit max-w-full" aria-label={t('sort.label')}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {CRON_SORTS.map((sort) => (
            <SelectItem key={sort} value={sort}>
              {t(`sort.${sort}`)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      {isFiltered(state) && (
        <Button type="button" variant="ghost" onClick={onClear}>
          {t('clearFilters')}
        </Button>
      )}
    </FilterBar>
  )
}
