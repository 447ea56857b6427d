import { useEffect, useRef, useState } from 'react'
import { isBackendAddress } from './addresses'
import { readEventStream } from './event-stream'
import { readJson } from './http-answer'
import type { HttpClient } from './http-client'
import { afterEvent, failedProgress, NOT_STARTED, type OperationProgress } from './operation-progress'
import { useHttp } from './use-ws'

/**
 * Follows a long operation whose progress the backend streams over the answer of one request. An instance follows
 * one operation: a start ends the one before. When the screen closes, the operation runs on unwatched.
 */
export function useSseProgress<Result = unknown>(getHeaders: () => Record<string, string>) {
  const http = useHttp()
  const [progress, setProgress] = useState<OperationProgress<Result>>(NOT_STARTED)
  /** When the operation started that is being followed now. */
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

  const start = async (address: string, init: RequestInit) => {
    stop()
    const current = new AbortController()
    operation.current = current
    setProgress({ ...NOT_STARTED, status: 'running' })
    setSince(Date.now())

    const headers = { ...(isBackendAddress(address) ? getHeaders() : {}), ...init.headers }
    await follow<Result>(http, address, { ...init, headers, signal: current.signal }, (change) => {
      // Another start, `cancel` or `reset` has ended this operation: what still comes belongs to nobody.
      if (!current.signal.aborted) setProgress(change)
    })
    if (!current.signal.aborted) setSince(undefined)
  }

  return {
    ...progress,
    /** The stream has ended without a word about how the operation did. */
    isCutShort: progress.status === 'running' && since === undefined,
    startGet: (address: string) => start(address, {}),
    /** Sends the body as it is; a form brings its own content type. */
    startPost: (address: string, body: BodyInit) => start(address, { method: 'POST', body }),
    startJsonPost: (address: string, value: unknown) =>
      start(address, {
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
      setProgress(NOT_STARTED)
    },
  }
}

type Show<Result> = (change: (now: OperationProgress<Result>) => OperationProgress<Result>) => void

/** Reads one operation to its end. Never rejects: a failure is part of what it shows. */
async function follow<Result>(http: HttpClient, address: string, init: RequestInit, show: Show<Result>) {
  let phase = 'network'
  try {
    const response = await http.fetchAsMember(address, init)
    phase = 'request'
    if (!response.ok) await readJson(response)
    phase = 'connection'
    if (!response.body) return
    for await (const event of readEventStream(response.body)) {
      show((now) => afterEvent(now, event))
      if (event.name === 'complete' || event.name === 'error') return
    }
  } catch (failure) {
    show((now) => failedProgress(now, phase, (failure as Error).message))
  }
}
