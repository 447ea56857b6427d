import { type QueryKey, useQueryClient } from '@tanstack/react-query'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { useHttp } from '@/foundation/connection/use-http'
import { useSseProgress } from '@/foundation/connection/use-sse-progress'
import { useRunningJobWarning } from '@/foundation/leaving/use-running-job-warning'

export type StreamedOperation<Result = unknown> = ReturnType<typeof useStreamedOperation<Result>>

export function isRunning({ status, isCutShort }: Pick<StreamedOperation, 'status' | 'isCutShort'>): boolean {
  return status === 'running' && !isCutShort
}

/**
 * Runs a long operation of the backend and reports its progress. Query parameters that are undefined or false are
 * omitted. `invalidates` are the query keys to invalidate after a `post`.
 */
export function useStreamedOperation<Result = unknown>({
  invalidates = [],
}: {
  invalidates?: readonly QueryKey[]
} = {}) {
  const http = useHttp()
  const cache = useQueryClient()
  const { startGet, startPost, ...progress } = useSseProgress<Result>(http.getAuthHeaders)
  useRunningJobWarning(isRunning(progress))
  return {
    ...progress,
    get: (path: string, query?: OperationQuery) => startGet(toUrl(path, query)),
    /** Sends `fields`, such as a file, as form data. */
    post: async (path: string, query: OperationQuery, fields: Record<string, File | string> = {}) => {
      const form = new FormData()
      for (const [name, value] of Object.entries(fields)) if (value !== '') form.append(name, value)
      await startPost(toUrl(path, query), form)
      // Also after an error, since a part of the operation may have been done.
      for (const queryKey of invalidates) void cache.invalidateQueries({ queryKey })
    },
  }
}

/** The parameters are sent in the order of the object. */
type OperationQuery = Record<string, string | boolean | undefined>

function toUrl(path: string, query: OperationQuery = {}): string {
  const params = Object.entries(query).flatMap(([name, value]) =>
    value === undefined || value === false ? [] : [[name, String(value)]],
  )
  const text = new URLSearchParams(params).toString()
  return resolveApiUrl(text ? `${path}?${text}` : path)
}
