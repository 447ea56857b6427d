import { type QueryKey, useQueryClient } from '@tanstack/react-query'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { useHttp } from '@/foundation/connection/use-http'
import { useSseProgress } from '@/foundation/connection/use-sse-progress'
import { useFollowsJob } from '@/foundation/leaving/use-follows-job'

export type StreamedOperation<Result = unknown> = ReturnType<typeof useStreamedOperation<Result>>

export function isRunning({ status, isCutShort }: Pick<StreamedOperation, 'status' | 'isCutShort'>): boolean {
  return status === 'running' && !isCutShort
}

/**
 * A long operation of the backend, followed to its end. Addresses are paths; values that are missing or false are left
 * out. `stale` are the cache keys of what a `post` changes.
 */
export function useStreamedOperation<Result = unknown>({ stale = [] }: { stale?: readonly QueryKey[] } = {}) {
  const http = useHttp()
  const cache = useQueryClient()
  const { startGet, startPost, ...progress } = useSseProgress<Result>(http.getAuthHeaders)
  useFollowsJob(isRunning(progress))
  return {
    ...progress,
    get: (path: string, query?: OperationQuery) => startGet(addressOf(path, query)),
    /** With a file, or several fields, as a form. */
    post: async (path: string, query: OperationQuery, fields: Record<string, File | string> = {}) => {
      const form = new FormData()
      for (const [name, value] of Object.entries(fields)) if (value !== '') form.append(name, value)
      await startPost(addressOf(path, query), form)
      // Whatever became of it: some of it may be there.
      for (const queryKey of stale) void cache.invalidateQueries({ queryKey })
    },
  }
}

/** In the order in which they are sent. */
type OperationQuery = Record<string, string | boolean | undefined>

function addressOf(path: string, query: OperationQuery = {}): string {
  const given = Object.entries(query).flatMap(([name, value]) =>
    value === undefined || value === false ? [] : [[name, String(value)]],
  )
  const text = new URLSearchParams(given).toString()
  return resolveApiUrl(text ? `${path}?${text}` : path)
}
