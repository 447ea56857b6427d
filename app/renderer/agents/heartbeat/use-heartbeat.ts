import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { useWs } from '@/foundation/connection/use-ws'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { pollAroundRun } from './poll-around-run'

/** What the user sets. An optional field that is empty isn't sent. */
export interface HeartbeatSettings {
  enabled: boolean
  intervalSec: number
  /** Daily window as "HH:MM"; without both ends the agent runs around the clock. */
  activeHoursStart?: string
  activeHoursEnd?: string
  timezone?: string
  /** Name of the channel that gets the results, and the chat there. */
  channel?: string
  chatId?: string
  model?: string
  /** Written by name, although the record reports the provider by its id. */
  providerName?: string
  /** 0 for no acknowledgement. */
  ackMaxChars: number
  maxRetries: number
  /** Every run starts a fresh session. */
  isolatedSession: boolean
  /** Runs skip the full context files. */
  lightContext: boolean
}

export interface HeartbeatConfig extends Omit<HeartbeatSettings, 'providerName'> {
  providerId?: string
  nextRunAt?: string
  lastRunAt?: string
  /** `ok`, `error`, `suppressed`, or another word of the backend. */
  lastStatus?: string
  lastError?: string
  runCount: number
  suppressCount: number
}

export interface HeartbeatLogEntry {
  id: string
  ranAt: string
  status: string
  summary?: string
  skipReason?: string
  error?: string
  inputTokens?: number
  outputTokens?: number
  durationMs?: number
}

export interface HeartbeatLogPage {
  logs: HeartbeatLogEntry[]
  total: number
}

/** A chat that the backend knows for the agent and that can receive results. */
export interface HeartbeatTarget {
  /** Such as `group`. */
  kind: string
  channel: string
  chatId: string
  title?: string
}

export const HEARTBEAT_LOG_PAGE_SIZE = 20

/** The backend takes a moment to work out the next run after a change. */
const SETTLING_TIME = 2000

export type HeartbeatState = ReturnType<typeof useHeartbeat>

/** An agent's periodic unattended run: its record, kept current around each run, and what changes it. */
export function useHeartbeat(agentId: string) {
  const ws = useWs()
  const cache = useQueryClient()
  const connected = useAuthStore((state) => state.connected)
  const [saving, setSaving] = useState(false)

  const queryKey = ['heartbeat', agentId]
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const params = { agentId }
      const answer = await ws.call<Answer>(GATEWAY_METHODS.HEARTBEAT_GET, params).catch(tellAndRethrow)
      return answer?.heartbeat ?? null
    },
    enabled: connected,
    staleTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })

  const { refetch } = query
  const { enabled, nextRunAt } = query.data ?? {}
  useEffect(() => {
    // An answer that takes longer than the time between two fetches must not be thrown away by the next one.
    if (connected && enabled && nextRunAt) return pollAroundRun(nextRunAt, () => refetch({ cancelRefetch: false }))
  }, [connected, enabled, nextRunAt, refetch])

  function change<Result>(method: string, params?: object): Promise<Result> {
    setSaving(true)
    return ws
      .call<Result>(method, { agentId, ...params })
      .catch(tellAndRethrow)
      .finally(() => setSaving(false))
  }

  function refetchSoon() {
    setTimeout(() => cache.invalidateQueries({ queryKey }), SETTLING_TIME)
  }

  return {
    /** The record's query, which tells loading and failure apart from an agent without a heartbeat (null). */
    query,
    config: query.data ?? undefined,
    loading: query.isPending,
    /** While a change or a test run is on its way. */
    saving,
    async refresh(): Promise<void> {
      if (connected) await refetch()
    },
    /** `config` follows once the backend has worked out the next run. */
    async toggle(isEnabled: boolean): Promise<void> {
      await change(GATEWAY_METHODS.HEARTBEAT_TOGGLE, { enabled: isEnabled }).then(refetchSoon, () => {})
    },
    /** Also rejects after the toast, so that a waiting dialog stays open. */
    async update(settings: HeartbeatSettings): Promise<void> {
      const answer = await change<Answer>(GATEWAY_METHODS.HEARTBEAT_SET, settings)
      if (answer?.heartbeat) cache.setQueryData(queryKey, answer.heartbeat)
      refetchSoon()
    },
    /** Triggers one run of the stored settings. */
    async test(): Promise<void> {
      await change(GATEWAY_METHODS.HEARTBEAT_TEST).then(
        () => toast.success(translator.t('agents:heartbeat.testTriggered')),
        () => {},
      )
    },
    async fetchLogs(limit = HEARTBEAT_LOG_PAGE_SIZE, offset = 0): Promise<HeartbeatLogPage> {
      const params = { agentId, limit, offset }
      const answer = await ws.call<Partial<HeartbeatLogPage>>(GATEWAY_METHODS.HEARTBEAT_LOGS, params)
      return { logs: answer?.logs ?? [], total: answer?.total ?? 0 }
    },
    async getChecklist(): Promise<string> {
      const answer = await ws.call<{ content?: string }>(GATEWAY_METHODS.HEARTBEAT_CHECKLIST_GET, { agentId })
      return answer?.content ?? ''
    },
    async setChecklist(content: string): Promise<void> {
      await ws.call(GATEWAY_METHODS.HEARTBEAT_CHECKLIST_SET, { agentId, content })
    },
    async fetchTargets(): Promise<HeartbeatTarget[]> {
      if (!connected) return []
      const answer = await ws.call<{ targets?: HeartbeatTarget[] }>(GATEWAY_METHODS.HEARTBEAT_TARGETS, { agentId })
      return answer?.targets ?? []
    },
  }
}

interface Answer {
  heartbeat?: HeartbeatConfig
}

function tellAndRethrow(error: unknown): never {
  toast.error(getErrorMessage(error))
  throw error
}
