import { useEffect, useEffectEvent, useState } from 'react'
import { isSameGroup, type PendingMessageGroup, useCompactGroup, usePendingMessages } from './use-pending-messages'

const FIRST_LOOK = 2_000
const BETWEEN_LOOKS = 5_000
const LONGEST_WATCH = 120_000

/** The groups, and a compaction that is followed by reading them again until the group has its summary. */
export function useCompaction() {
  const compact = useCompactGroup()
  // The latest one only. It isn't followed before the backend has accepted it.
  const [watched, setWatched] = useState<{ group: PendingMessageGroup; isAccepted: boolean }>()
  const isFollowed = watched?.isAccepted === true
  const query = usePendingMessages({ refetchInterval: isFollowed && BETWEEN_LOOKS })
  const isBusy = (group: PendingMessageGroup) => watched !== undefined && isSameGroup(watched.group, group)

  const isDone = isFollowed && query.data?.some((group) => group.has_summary && isBusy(group))
  if (isDone) setWatched(undefined)

  const look = useEffectEvent(() => void query.refetch())
  useEffect(() => {
    if (!watched?.isAccepted) return
    const first = setTimeout(look, FIRST_LOOK)
    const end = setTimeout(() => setWatched(undefined), LONGEST_WATCH)
    return () => {
      clearTimeout(first)
      clearTimeout(end)
    }
  }, [watched])

  async function start(group: PendingMessageGroup) {
    setWatched({ group, isAccepted: false })
    const isAccepted = await compact.run(group).then(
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
