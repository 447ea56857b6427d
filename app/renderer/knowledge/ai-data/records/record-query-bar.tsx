import { useId } from 'react'
import { NumberInput } from '@/foundation/form/number-field'
import { parseNumber } from '@/foundation/format/parse-number'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Switch } from '@/foundation/ui/switch'
import { AI_DATA_OPERATORS, type AIDataField } from '../ai-data'
import { comparesNumbers, type RecordView } from './record-filter'

interface RecordQueryBarProps extends Pick<RecordView, 'filter' | 'onFilter'> {
  fields: AIDataField[]
  onApply: () => unknown
}

/** The filter and the order of the grid. Changes apply immediately. */
export function RecordQueryBar({ fields, filter, onFilter, onApply }: RecordQueryBarProps) {
  const { t } = useTexts('ai-data')
  const id = useId()
  const choices = fields.filter(({ archived }) => !archived).map(({ key, name }) => ({ value: key, label: name }))
  const valueTexts = {
    placeholder: t('data.filterValue'),
    'aria-label': t('data.filterValue'),
    className: 'w-32',
  }
  return (
    <FilterBar>
      <FilterSelect
        label={t('data.filterField')}
        allLabel={t('data.filterField')}
        value={filter.field}
        onChange={(field) => onFilter({ field })}
        choices={choices}
      />
      <Select value={filter.operator} onValueChange={(operator) => onFilter({ operator })}>
        <SelectTrigger className="w-fit" aria-label={t('data.operator')}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {AI_DATA_OPERATORS.map((operator) => (
            <SelectItem key={operator} value={operator}>
              {t(operator === 'is_null' ? 'operators.isNull' : `operators.${operator}`)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      {comparesNumbers(filter, fields) ? (
        <NumberInput
          {...valueTexts}
          step="any"
          value={parseNumber(filter.value, 'any')}
          typed={filter.value}
          onChange={(_, value) => onFilter({ value })}
        />
      ) : (
        <Input
          {...valueTexts}
          type="search"
          value={filter.value}
          onChange={(event) => onFilter({ value: event.target.value })}
        />
      )}
      <FilterSelect
        label={t('data.sortField')}
        allLabel={t('data.sortField')}
        value={filter.sortField}
        onChange={(sortField) => onFilter({ sortField })}
        choices={choices}
      />
      <Select value={filter.sortDirection} onValueChange={(sortDirection) => onFilter({ sortDirection })}>
        <SelectTrigger className="w-fit" aria-label={t('data.sortDirection')}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="asc">{t('data.ascending')}</SelectItem>
          <SelectItem value="desc">{t('data.descending')}</SelectItem>
        </SelectContent>
      </Select>
      <Button type="button" variant="outline" onClick={onApply}>
        {t('actions.apply')}
      </Button>
      <label htmlFor={id} className="flex h-control items-center gap-2 px-1 text-sm">
        <Switch
          id={id}
          size="sm"
          checked={filter.includeArchived}
          onCheckedChange={(includeArchived) => onFilter({ includeArchived })}
        />
        {t('data.showArchived')}
      </label>
    </FilterBar>
  )
}
