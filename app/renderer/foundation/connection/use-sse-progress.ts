import { useEffect, useRef, useState } from 'react'
import { confirmRetry } from '@/foundation/data/confirm-retry'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { ApiError, LostResponseError } from './api-error'
import { readEventStream } from './event-stream'
import type { HttpClient } from './http-client'
import { readJson } from './http-response'
import { failedProgress, finalSteps, IDLE_PROGRESS, type OperationProgress, reduceProgress } from './operation-progress'
import { apiUrl, isBackendUrl } from './urls'
import { useHttp } from './use-http'

/** The paths of operations whose end wasn't reported. They may still be running. */
const unfinished = new Set<string>()
onSessionChange(() => unfinished.clear())

/**
 * Runs a long operation on the server and shows its progress, which arrives as server-sent events. Each hook follows
 * one operation: a new start replaces the previous one. If the screen is closed, the operation continues on the server.
 * If it may still be running, the user is asked before it is started again.
 */
export function useSseProgress<Result = unknown>(getHeaders: () => Record<string, string>) {
  const http = useHttp()
  const [progress, setProgress] = useState<OperationProgress<Result>>(IDLE_PROGRESS)
  /** When the current operation started. Undefined if none is running. */
  const [since, setSince] = useState<number>()
  const operation = useRef<AbortController>(undefined)

  useEffect(() => {
    if (since === undefined) return
    const tick = () => setProgress((now) => ({ ...now, elapsed: Math.floor((Date.now() - since) / 1000) }))
    const clock = setInterval(tick, 1000)
    return () => clearInterval(clock)
  }, [since])

  const stop = () => {
    operation.current?.abort()
    setSince(undefined)
  }

  const start = async (url: string, init: RequestInit) => {
    const name = apiUrl(url).pathname
    if (unfinished.has(name) && !(await confirmRetry('job'))) return
    stop()
    const current = new AbortController()
    operation.current = current
    setProgress({ ...IDLE_PROGRESS, status: 'running' })
    setSince(Date.now())

    const headers = { ...(isBackendUrl(url) ? getHeaders() : {}), ...init.headers }
    unfinished.add(name)
    const isOver = await follow<Result>(http, url, { ...init, headers, signal: current.signal }, (change) => {
      // Events that arrive after another start, `cancel` or `reset` are ignored.
      if (!current.signal.aborted) setProgress(change)
    })
    if (isOver) unfinished.delete(name)
    if (!current.signal.aborted) setSince(undefined)
  }

  return {
    ...progress,
    steps: since === undefined ? finalSteps(progress) : progress.steps,
    /** The connection was closed before the result arrived. The operation may still be running. */
    isCutShort: progress.status === 'running' && since === undefined,
    startGet: (url: string) => start(url, {}),
    /** Sends the body unchanged, such as a `FormData` with files. */
    startPost: (url: string, body: BodyInit) => start(url, { method: 'POST', body }),
    startJsonPost: (url: string, value: unknown) =>
      start(url, {
        method: 'POST',
        body: JSON.stringify(value),
        headers: { 'Content-Type': 'application/json' },
      }),
    cancel: () => {
      stop()
      setProgress((now) =>
        now.status === 'running' ? failedProgress(now, 'cancelled', 'Operation cancelled by user') : now,
      )
    },
    reset: () => {
      stop()
      setProgress(IDLE_PROGRESS)
    },
  }
}

type Show<Result> = (change: (now: OperationProgress<Result>) => OperationProgress<Result>) => void

/**
 * Follows an operation and returns whether its end is known. Never rejects: an error response is shown like a failed
 * operation, and a lost connection returns false.
 */
async function follow<Result>(http: HttpClient, url: string, init: RequestInit, show: Show<Result>): Promise<boolean> {
  try {
    const response = await http.fetchWithAuth(url, init)
    if (!response.ok) await readJson(response)
    if (!response.body) return false
    for await (const event of readEventStream(response.body)) {
      show((now) => reduceProgress(now, event))
      if (event.name === 'complete' || event.name === 'error') return true
    }
    return false
  } catch (failure) {
    if (!(failure instanceof ApiError) || failure instanceof LostResponseError) return false
    show((now) => failedProgress(now, 'request', failure.message))
    return true
  }
}
