import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import type { Session } from './session'

/** The web conversations with one agent, or with all of them for an empty key, newest first. */
export function useChatSessions(agentKey: string) {
  const ws = useWs()
  const queryClient = useQueryClient()
  const connected = useAuthStore((state) => state.connected)
  const params = { agentId: agentKey, channel: 'ws' }
  const queryKey = queryKeys.sessions.list(params)
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const { sessions } = await ws.call<{ sessions?: Session[] }>(GATEWAY_METHODS.SESSIONS_LIST, params)
      return (sessions ?? []).toSorted((a, b) => b.updated.localeCompare(a.updated))
    },
    enabled: connected,
    placeholderData: keepPreviousData,
  })
  /** Joins a load that is under way, as after a run, whose end marks the list as old by itself. */
  const refresh = async () => {
    if (ws.isConnected) await query.refetch({ cancelRefetch: false })
  }

  useWsEvent<{ sessionKey?: string; label?: string } | null>(GATEWAY_EVENTS.SESSION_UPDATED, (event) => {
    const { sessionKey, label } = event ?? {}
    if (!sessionKey || !label) return
    queryClient.setQueryData<Session[]>(queryKey, (sessions) =>
      sessions?.map((session) => (session.key === sessionKey ? { ...session, label } : session)),
    )
  })

  return {
    sessions: query.data ?? NO_SESSIONS,
    loading: query.isPending,
    /** Why there is no list. A list that is there stays when loading it again fails. */
    error: query.data ? null : query.error,
    refresh,
    async deleteSession(key: string): Promise<void> {
      try {
        await ws.call(GATEWAY_METHODS.SESSIONS_DELETE, { key })
      } catch (error) {
        toast.error(translator.t('chat:sidebar.deleteFailed'), getErrorMessage(error))
        throw error
      }
      await queryClient.invalidateQueries({ queryKey: queryKeys.sessions.all })
      toast.success(translator.t('chat:sidebar.deleted'))
    },
  }
}

const NO_SESSIONS: Session[] = []

/** Gives a conversation a name; an empty one takes its name away. */
export function useRenameSession() {
  const ws = useWs()
  return (key: string, label: string) => ws.call(GATEWAY_METHODS.SESSIONS_PATCH, { key, label: label || null })
}
