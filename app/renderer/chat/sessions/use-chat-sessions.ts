import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { LostResponseError } from '@/foundation/connection/api-error'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import type { Session } from '../session'

/** The dashboard's own conversations with one agent, newest first. An empty key returns those with all agents. */
export function useChatSessions(agentKey: string) {
  const ws = useWs()
  const { t } = useTexts('chat')
  const queryClient = useQueryClient()
  const params = { agentId: agentKey, channel: 'ws' }
  const queryKey = [...queryKeys.sessions.all, params]
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const { sessions } = await ws.call<{ sessions?: Session[] | null }>('sessions.list', params)
      return normalizeRows(sessions, { messageCount: 0, updated: '' }).toSorted((a, b) =>
        b.updated.localeCompare(a.updated),
      )
    },
    // Conversations are also started in other tabs and by the server.
    staleTime: 0,
    placeholderData: keepPreviousData,
  })
  /** Reuses a request in progress. At the end of a run, for example, the list is already being refetched. */
  const refresh = async () => {
    if (ws.isConnected) await query.refetch({ cancelRefetch: false })
  }

  useWsEvent(GATEWAY_EVENTS.SESSION_UPDATED, (event) => {
    const { sessionKey, label } = event ?? {}
    if (!sessionKey || !label) return
    queryClient.setQueryData<Session[]>(queryKey, (sessions) =>
      sessions?.map((session) => (session.key === sessionKey ? { ...session, label } : session)),
    )
  })

  const remove = useAppMutation({
    mutationFn: (key: string) => ws.call('sessions.delete', { key }),
    writes: (key) => ['session', key],
    invalidates: [queryKeys.sessions.all],
    successToast: t('sidebar.deleted'),
    errorToast: t('sidebar.deleteFailed'),
  })
  /** Resolves with whether the conversation was deleted. Rejects if the server refuses. */
  const deleteSession = async (key: string): Promise<boolean> => {
    try {
      await remove.mutateAsync(key)
      return true
    } catch (failure) {
      if (!(failure instanceof LostResponseError)) throw failure
      // The list has been refetched, so it shows whether the conversation was deleted.
      const isListed = queryClient.getQueryData<Session[]>(queryKey)?.some((session) => session.key === key)
      if (isListed) toast.error(t('sidebar.deleteFailed'))
      return !isListed
    }
  }

  return {
    /** For `DataState`. */
    query,
    sessions: query.data ?? NO_SESSIONS,
    refresh,
    deleteSession,
  }
}

const NO_SESSIONS: Session[] = []

/** Renames a conversation. An empty label removes its name. */
export function useRenameSession(key: string) {
  const { t } = useTexts('chat')
  return useAppMutation({
    mutationFn: (label: string, { ws }) => ws.call('sessions.patch', { key, label: label || null }),
    writes: ['session', key],
    invalidates: [queryKeys.sessions.all],
    errorToast: t('header.renameFailed'),
  })
}
