import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useUiStore } from '@/foundation/session/ui-store'
import { CRON_LIST_DEFAULTS, type CronListState, readCronListState, writeCronListState } from './list-state'

/** The state of the job list. It is stored in the URL, so that it survives a reload and a visit to a job. */
export function useListState() {
  const [params, setParams] = useSearchParams()
  const preferredSize = useUiStore((state) => state.pageSize)
  const storePageSize = useUiStore((state) => state.setPageSize)
  const state = readCronListState(params, preferredSize)

  // A page size from the URL becomes the preferred one for all lists.
  useEffect(() => storePageSize(state.pageSize), [state.pageSize, storePageSize])

  const change = (changes: Partial<CronListState>) =>
    setParams(writeCronListState({ ...state, ...changes }), { replace: true })

  return {
    state,
    /** Changes the filters or the order, and returns to the first page. */
    changeFilters: (changes: Partial<CronListState>) => change({ ...changes, page: 1 }),
    clear: () => change({ ...CRON_LIST_DEFAULTS, pageSize: state.pageSize }),
    setPage: (page: number) => change({ page }),
    setPageSize(pageSize: number) {
      storePageSize(pageSize)
      change({ pageSize, page: 1 })
    },
  }
}
