import type { CronLastResult } from '../cron-job'

/** The filters, order and page of the job list, as stored in the URL. */
export interface CronListState {
  search: string
  /** The id of an agent. An empty string matches all jobs, also in the next two fields. */
  agent: string
  enabled: EnabledFilter | ''
  result: CronLastResult | ''
  sortBy: CronSort
  page: number
  pageSize: number
}

const ENABLED_FILTERS = ['enabled', 'disabled'] as const
export const RESULT_FILTERS = ['running', 'ok', 'error', 'unknown'] as const satisfies CronLastResult[]
export const CRON_SORTS = [
  'created_desc',
  'created_asc',
  'last_run_desc',
  'last_run_asc',
  'next_run_asc',
  'next_run_desc',
] as const
export const CRON_PAGE_SIZES = [20, 50, 100, 200]

type EnabledFilter = (typeof ENABLED_FILTERS)[number]
export type CronSort = (typeof CRON_SORTS)[number]

export const CRON_LIST_DEFAULTS: CronListState = {
  search: '',
  agent: '',
  enabled: '',
  result: '',
  sortBy: 'created_desc',
  page: 1,
  pageSize: 20,
}

/** Uses the defaults for missing and invalid parameters. The default page size is the user's preferred one. */
export function readCronListState(params: URLSearchParams, preferredSize: number): CronListState {
  const pageSize = Number.parseInt(params.get('pageSize') ?? '', 10)
  const page = Number.parseInt(params.get('page') ?? '', 10)
  const agent = params.get('agent')?.trim() ?? ''
  return {
    search: params.get('q') ?? '',
    agent: agent === 'all' ? '' : agent,
    enabled: oneOf(ENABLED_FILTERS, params.get('enabled')) ?? '',
    result: oneOf(RESULT_FILTERS, params.get('result')) ?? '',
    sortBy: oneOf(CRON_SORTS, params.get('sort')) ?? CRON_LIST_DEFAULTS.sortBy,
    page: page > 0 ? page : 1,
    pageSize: [pageSize, preferredSize].find((size) => CRON_PAGE_SIZES.includes(size)) ?? CRON_LIST_DEFAULTS.pageSize,
  }
}

export function writeCronListState(state: CronListState): URLSearchParams {
  const { search, agent, enabled, result, sortBy, page, pageSize } = state
  const params = new URLSearchParams()
  const write = (name: string, value: string | number, usual: string | number) =>
    value !== usual && params.set(name, String(value))
  write('q', search.trim(), '')
  write('agent', agent.trim(), '')
  write('enabled', enabled, '')
  write('result', result, '')
  write('sort', sortBy, CRON_LIST_DEFAULTS.sortBy)
  write('page', page, 1)
  write('pageSize', pageSize, CRON_LIST_DEFAULTS.pageSize)
  return params
}

export function isFiltered({ search, agent, enabled, result, sortBy }: CronListState): boolean {
  return !!(search.trim() || agent || enabled || result) || sortBy !== CRON_LIST_DEFAULTS.sortBy
}

function oneOf<Value extends string>(values: readonly Value[], value: string | null): Value | undefined {
  return values.find((one) => one === value)
}
