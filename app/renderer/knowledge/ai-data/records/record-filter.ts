import { useState } from 'react'
import { parseNumber } from '@/foundation/format/parse-number'
import type { AIDataOperator, AIDataQueryBody, AIDataset } from '../ai-data'

interface RecordFilterState {
  /** The key of a field. Empty for no filter. */
  field: string
  operator: AIDataOperator
  /** The text as typed by the user. */
  value: string
  /** The key of a field. Empty for the server's default order. */
  sortField: string
  sortDirection: 'asc' | 'desc'
  includeArchived: boolean
}

export const NO_RECORD_FILTER: RecordFilterState = {
  field: '',
  operator: 'contains',
  value: '',
  sortField: '',
  sortDirection: 'asc',
  includeArchived: false,
}

/** The maximum number of records in the grid. */
export const MAX_RECORDS = 100

/** Whether the filter compares numbers. "Contains" searches for the text as typed. */
export function comparesNumbers({ field, operator }: RecordFilterState, fields: AIDataset['fields']): boolean {
  const isCompared = operator !== 'contains' && operator !== 'is_null'
  return isCompared && !!fields?.some(({ key, type }) => key === field && type === 'number')
}

/** Returns undefined if the value is an ambiguous number. Without the filter, all records would look like matches. */
export function toQueryBody(
  filter: RecordFilterState,
  fields: AIDataset['fields'],
  limit = MAX_RECORDS,
): AIDataQueryBody | undefined {
  const { field, operator, sortField, sortDirection, includeArchived } = filter
  const value = comparesNumbers(filter, fields) ? (parseNumber(filter.value, 'any') ?? '') : filter.value
  if (Number.isNaN(value)) return
  return {
    filters: field ? [{ field, operator, value: String(value) }] : [],
    sort: sortField ? [{ field: sortField, direction: sortDirection }] : [],
    include_archived: includeArchived,
    limit,
  }
}

/** Resets the filter and the order if their fields don't exist in this dataset or are archived. */
export function adaptFilter(filter: RecordFilterState, { fields }: Pick<AIDataset, 'fields'>): RecordFilterState {
  const exists = (wanted: string) => !wanted || !!fields?.some(({ key, archived }) => key === wanted && !archived)
  const { field, sortField } = filter
  if (exists(field) && exists(sortField)) return filter
  return {
    ...filter,
    ...(!exists(field) && { field: '', value: '' }),
    ...(!exists(sortField) && { sortField: '' }),
  }
}

export type RecordView = ReturnType<typeof useRecordView>

/** The state of the grid. When another dataset is opened, the filter is kept if that dataset has the same field. */
export function useRecordView(dataset: AIDataset | undefined) {
  const [previousFilter, setFilter] = useState(NO_RECORD_FILTER)
  const [revealed, setRevealed] = useState<{ datasetId?: string; keys: string[] }>({ keys: [] })
  const filter = dataset ? adaptFilter(previousFilter, dataset) : previousFilter
  if (filter !== previousFilter) setFilter(filter)
  // Otherwise the values would still be visible when the user returns to the dataset.
  if (dataset && revealed.datasetId && revealed.datasetId !== dataset.id) setRevealed({ keys: [] })
  return {
    filter,
    onFilter: (changes: Partial<RecordFilterState>) => setFilter((current) => ({ ...current, ...changes })),
    /** The keys of sensitive fields whose values are visible, in this dataset only. */
    revealed: revealed.datasetId === dataset?.id ? revealed.keys : [],
    onReveal: (keys: string[]) => setRevealed({ datasetId: dataset?.id, keys }),
  }
}
