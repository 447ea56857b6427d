import { useState } from 'react'
import { readNumber } from '@/foundation/format/read-number'
import type { AIDataOperator, AIDataQueryBody, AIDataset } from '../ai-data'

interface RecordFilterState {
  /** The key of a field; empty for no filter. */
  field: string
  operator: AIDataOperator
  /** As it was typed. */
  value: string
  /** The key of a field; empty for the backend's own order. */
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

/** The most records that the grid shows. */
export const MOST_RECORDS = 100

/** Whether the value is a number, which is compared as such. Parts of one are looked for as they are typed. */
export function seeksNumber({ field, operator }: RecordFilterState, fields: AIDataset['fields']): boolean {
  const isCompared = operator !== 'contains' && operator !== 'is_null'
  return isCompared && !!fields?.some(({ key, type }) => key === field && type === 'number')
}

/** Nothing while it isn't clear which number is meant: without the filter, all records would pass for found ones. */
export function toQueryBody(
  filter: RecordFilterState,
  fields: AIDataset['fields'],
  limit = MOST_RECORDS,
): AIDataQueryBody | undefined {
  const { field, operator, sortField, sortDirection, includeArchived } = filter
  const value = seeksNumber(filter, fields) ? (readNumber(filter.value, 'any') ?? '') : filter.value
  if (Number.isNaN(value)) return
  return {
    filters: field ? [{ field, operator, value: String(value) }] : [],
    sort: sortField ? [{ field: sortField, direction: sortDirection }] : [],
    include_archived: includeArchived,
    limit,
  }
}

/** Lets go of what names a field that can't be chosen in this dataset. */
export function fitFilter(filter: RecordFilterState, { fields }: Pick<AIDataset, 'fields'>): RecordFilterState {
  const isThere = (wanted: string) => !wanted || !!fields?.some(({ key, archived }) => key === wanted && !archived)
  const { field, sortField } = filter
  if (isThere(field) && isThere(sortField)) return filter
  return {
    ...filter,
    ...(!isThere(field) && { field: '', value: '' }),
    ...(!isThere(sortField) && { sortField: '' }),
  }
}

export type RecordView = ReturnType<typeof useRecordView>

/** What the grid shows. It outlives the dataset as far as the next one has its fields. */
export function useRecordView(dataset: AIDataset | undefined) {
  const [kept, setFilter] = useState(NO_RECORD_FILTER)
  const [revealed, setRevealed] = useState<{ datasetId?: string; keys: string[] }>({ keys: [] })
  const filter = dataset ? fitFilter(kept, dataset) : kept
  if (filter !== kept) setFilter(filter)
  // Forgotten, or they would show in clear again on the way back.
  if (dataset && revealed.datasetId && revealed.datasetId !== dataset.id) setRevealed({ keys: [] })
  return {
    filter,
    onFilter: (changes: Partial<RecordFilterState>) => setFilter((current) => ({ ...current, ...changes })),
    /** The keys of sensitive fields whose values are shown in clear, in this dataset only. */
    revealed: revealed.datasetId === dataset?.id ? revealed.keys : [],
    onReveal: (keys: string[]) => setRevealed({ datasetId: dataset?.id, keys }),
  }
}
