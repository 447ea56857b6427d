import { useEffect, useEffectEvent, useState } from 'react'
import { isSameGroup, type PendingMessageGroup, useCompactGroup, usePendingMessages } from './use-pending-messages'

const FIRST_REFETCH_MS = 2_000
const REFETCH_INTERVAL_MS = 5_000
const MAX_WAIT_MS = 120_000

/**
 * The message groups, and a function to compact one. After that, the list is refetched until the group has its summary.
 */
export function useCompaction() {
  const compact = useCompactGroup()
  // Only the latest compaction. Refetching starts once the server has accepted it.
  const [watched, setWatched] = useState<{ group: PendingMessageGroup; isAccepted: boolean }>()
  const isFollowed = watched?.isAccepted === true
  const query = usePendingMessages({ refetchInterval: isFollowed && REFETCH_INTERVAL_MS })
  const isBusy = (group: PendingMessageGroup) => watched !== undefined && isSameGroup(watched.group, group)

  const isDone = isFollowed && query.data?.some((group) => group.has_summary && isBusy(group))
  if (isDone) setWatched(undefined)

  const refetch = useEffectEvent(() => void query.refetch())
  useEffect(() => {
    if (!watched?.isAccepted) return
    const first = setTimeout(refetch, FIRST_REFETCH_MS)
    const end = setTimeout(() => setWatched(undefined), MAX_WAIT_MS)
    return () => {
      clearTimeout(first)
      clearTimeout(end)
    }
  }, [watched])

  async function start(group: PendingMessageGroup) {
    setWatched({ group, isAccepted: false })
    const isAccepted = await compact.mutateAsync(group).then(
      () => true,
      () => false,
    )
    setWatched((current) => {
      if (current?.group !== group) return current
      return isAccepted ? { group, isAccepted } : undefined
    })
  }

  return { query, start, isBusy }
}
