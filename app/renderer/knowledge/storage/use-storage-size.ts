import { useCallback, useEffect, useRef, useState } from 'react'
import { readLines } from '@/foundation/connection/event-stream'
import { useHttp } from '@/foundation/connection/use-http'
import { useAuthStore } from '@/foundation/session/auth-store'

interface SizeReport {
  current?: number
  files?: number
  done?: boolean
  total?: number
}

/** The total size of all files. The server streams its progress while counting. */
export function useStorageSize() {
  const http = useHttp()
  const connected = useAuthStore((state) => state.connected)
  const [size, setSize] = useState({ totalSize: 0, fileCount: 0, loading: false })
  const counting = useRef<AbortController>(undefined)

  const refreshSize = useCallback(async () => {
    counting.current?.abort()
    counting.current = new AbortController()
    const { signal } = counting.current
    setSize({ totalSize: 0, fileCount: 0, loading: true })
    try {
      const { body } = await http.streamFetch('/v1/storage/size', signal)
      if (body)
        for await (const line of readLines(body)) {
          const report = reportIn(line)
          if (signal.aborted) return
          if (report)
            setSize(({ totalSize, fileCount }) => ({
              totalSize: (report.done ? report.total : report.current) ?? totalSize,
              fileCount: report.files ?? fileCount,
              loading: !report.done,
            }))
        }
    } catch {
      // Keep what was counted so far.
    }
    if (!signal.aborted) setSize((current) => ({ ...current, loading: false }))
  }, [http])

  // Restarts a count that was interrupted by a lost connection.
  useEffect(() => {
    if (connected) void refreshSize()
    return () => counting.current?.abort()
  }, [refreshSize, connected])

  return { ...size, refreshSize }
}

function reportIn(line: string): SizeReport | undefined {
  if (!line.startsWith('data: ')) return
  try {
    return JSON.parse(line.slice(6))
  } catch {
    return
  }
}
