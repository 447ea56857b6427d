import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useUiStore } from '@/foundation/session/ui-store'
import { CRON_LIST_DEFAULTS, type CronListState, readCronListState, writeCronListState } from './list-state'

/** The state of the list in the address, which a reload and the way back from a job restore. */
export function useListState() {
  const [address, setAddress] = useSearchParams()
  const preferredSize = useUiStore((state) => state.pageSize)
  const storePageSize = useUiStore((state) => state.setPageSize)
  const state = readCronListState(address, preferredSize)

  // A size that came with the address becomes the one of every list.
  useEffect(() => storePageSize(state.pageSize), [state.pageSize, storePageSize])

  const change = (changes: Partial<CronListState>) =>
    setAddress(writeCronListState({ ...state, ...changes }), { replace: true })

  return {
    state,
    /** What narrows or orders the list leads back to its first page. */
    narrow: (changes: Partial<CronListState>) => change({ ...changes, page: 1 }),
    clear: () => change({ ...CRON_LIST_DEFAULTS, pageSize: state.pageSize }),
    setPage: (page: number) => change({ page }),
    setPageSize(pageSize: number) {
      storePageSize(pageSize)
      change({ pageSize, page: 1 })
    },
  }
}
