import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { LostResponseError } from '@/foundation/connection/api-error'
import { useWs } from '@/foundation/connection/use-ws'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { ignoreZeroDate } from '@/foundation/format/dates'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { pollAroundRun } from './poll-around-run'

/** The settings that the user can change. Empty optional fields are omitted. */
export interface HeartbeatSettings {
  enabled: boolean
  intervalSec: number
  /** The daily time window as "HH:MM". Without both ends the agent runs around the clock. */
  activeHoursStart?: string
  activeHoursEnd?: string
  timezone?: string
  /** The name of the channel that receives the results, and the chat there. */
  channel?: string
  chatId?: string
  model?: string
  /** Saved by name, although the record contains the provider's id. */
  providerName?: string
  /** 0 means no acknowledgement. */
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
  /** `ok`, `error`, `suppressed` or another value. */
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

/** A chat that the backend knows for the agent, and that can receive results. */
export interface HeartbeatTarget {
  /** Such as `group`. */
  kind: string
  channel: string
  chatId: string
  title?: string
}

export const HEARTBEAT_LOG_PAGE_SIZE = 20

/** In milliseconds. After a change, the backend needs a moment to calculate the next run. */
const REFETCH_DELAY = 2000

export type HeartbeatState = ReturnType<typeof useHeartbeat>

/** An agent's heartbeat, which runs the agent regularly and automatically. The record is refetched around each run. */
export function useHeartbeat(agentId: string) {
  const ws = useWs()
  const cache = useQueryClient()
  const { t } = useTexts('agents')
  const queryKey = ['heartbeat', agentId]
  const invalidates = [queryKey]
  async function load(): Promise<HeartbeatConfig | null> {
    const response = await ws.call<HeartbeatResponse>('heartbeat.get', { agentId })
    if (!response?.heartbeat) return null
    const { nextRunAt, lastRunAt, ...heartbeat } = withoutNulls(response.heartbeat)
    return { ...OFF_OR_ZERO, ...heartbeat, nextRunAt: ignoreZeroDate(nextRunAt), lastRunAt: ignoreZeroDate(lastRunAt) }
  }
  const query = useQuery({
    queryKey,
    queryFn: () => load().catch(showAndRethrow),
    staleTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })

  const { refetch } = query
  const { enabled, nextRunAt } = query.data ?? {}
  useEffect(() => {
    // A response may take longer than the polling interval. The next fetch must not cancel it.
    if (enabled && nextRunAt) return pollAroundRun(nextRunAt, () => refetch({ cancelRefetch: false }))
  }, [enabled, nextRunAt, refetch])

  const refetchLater = () => {
    setTimeout(() => cache.invalidateQueries({ queryKey }), REFETCH_DELAY)
  }

  return {
    agentId,
    /** `data` is null for an agent without a heartbeat. */
    query,
    config: query.data ?? undefined,
    toggle: useAppMutation({
      mutationFn: (isEnabled: boolean) =>
        ws.call('heartbeat.toggle', { agentId, enabled: isEnabled }).finally(refetchLater),
      writes: queryKey,
      invalidates,
    }),
    /**
     * Saves the settings, and the checklist if it was edited. The request replaces all settings, so `buildSettings`
     * gets the latest stored ones.
     */
    update: useAppMutation({
      async mutationFn({ buildSettings, checklist }: HeartbeatUpdate) {
        const settings = await buildSettings((await load()) ?? undefined)
        await ws.call('heartbeat.set', { agentId, ...settings }).finally(refetchLater)
        if (checklist === undefined) return
        await ws.call('heartbeat.checklist.set', { agentId, content: checklist }).catch((reason: unknown) => {
          throw reason instanceof LostResponseError
            ? reason
            : new StepFailure(t('heartbeat.config.checklistFailed'), reason)
        })
      },
      writes: queryKey,
      invalidates,
      errorToast: (failure) =>
        failure instanceof StepFailure ? [failure.heading, failure.message] : getErrorMessage(failure),
    }),
    /** Starts one run with the stored settings. */
    test: useAppMutation({
      mutationKey: ['test-heartbeat', agentId],
      mutationFn: () => ws.call('heartbeat.test', { agentId }).finally(refetchLater),
      successToast: t('heartbeat.testTriggered'),
    }),
  }
}

interface HeartbeatUpdate {
  buildSettings: (stored: HeartbeatConfig | undefined) => Promise<HeartbeatSettings>
  checklist?: string
}

/** The error of a single step of an update. `heading` tells which one. */
export class StepFailure extends Error {
  constructor(
    readonly heading: string,
    reason: unknown,
  ) {
    super(getErrorMessage(reason))
  }
}

/** The text that every run receives, fetched once for each `opening` of its editor. */
export function useHeartbeatChecklist(agentId: string, opening: string) {
  const ws = useWs()
  return useQuery({
    queryKey: ['heartbeat-checklist', opening],
    queryFn: async () => {
      const response = await ws.call<{ content?: string }>('heartbeat.checklist.get', { agentId })
      return response?.content ?? ''
    },
    staleTime: Number.POSITIVE_INFINITY,
  })
}

/** The chats that can receive the agent's messages. If there are none, users type the id of a chat. */
export function useHeartbeatTargets(agentId: string): HeartbeatTarget[] {
  const ws = useWs()
  const { data } = useQuery({
    queryKey: ['heartbeat-targets', agentId],
    queryFn: async () => {
      const response = await ws.call<{ targets?: HeartbeatTarget[] | null }>('heartbeat.targets', { agentId })
      return response?.targets ?? []
    },
    retry: false,
  })
  return data ?? NO_TARGETS
}

const NO_TARGETS: HeartbeatTarget[] = []

/** Returns a function that loads a page of the agent's past runs, newest first. */
export function useHeartbeatLogs(agentId: string) {
  const ws = useWs()
  return async (limit: number, offset: number): Promise<HeartbeatLogPage> => {
    const params = { agentId, limit, offset }
    const response = await ws.call<Partial<HeartbeatLogPage>>('heartbeat.logs', params)
    return { logs: response?.logs ?? [], total: response?.total ?? 0 }
  }
}

interface HeartbeatResponse {
  heartbeat?: HeartbeatConfig | null
}

/**
 * The platform omits these fields if they are off or 0. Without them, the form would show the defaults of a new
 * heartbeat.
 */
const OFF_OR_ZERO = {
  enabled: false,
  ackMaxChars: 0,
  maxRetries: 0,
  isolatedSession: false,
  lightContext: false,
  runCount: 0,
  suppressCount: 0,
} satisfies Partial<HeartbeatConfig>

function showAndRethrow(error: unknown): never {
  toast.error(getErrorMessage(error))
  throw error
}
