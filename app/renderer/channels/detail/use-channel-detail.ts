import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWs } from '@/foundation/connection/use-ws'
import { fetchAllPages } from '@/foundation/data/fetch-all-pages'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import type { ChannelInstance, ChannelManager, ChannelManagerGroup } from '../channel-instance'
import { channelKeys, toChannel } from '../use-channel-instances'

const channelPath = (id: string) => `/v1/channels/instances/${pathSegment(id)}`

/** One channel and its mutations. */
export function useChannelDetail(id: string) {
  const http = useHttp()
  const { t } = useTexts('channels')
  const queryClient = useQueryClient()
  const writes = ['channel', id]
  const invalidates = [channelKeys.all]
  return {
    query: useQuery({ queryKey: channelKeys.detail(id), queryFn: () => loadChannel(http, id), staleTime: 60_000 }),
    update: useUpdateChannel(id),
    restart: useAppMutation({
      mutationFn: () => http.post(`${channelPath(id)}/restart`, {}),
      writes,
      invalidates,
      successToast: t('toast.restartRequested'),
      errorToast: t('toast.failedRestart'),
    }),
    /** The lists are refetched when they are shown next. The channel itself is gone, so refetching it would fail. */
    remove: useAppMutation({
      mutationFn: async () => {
        await http.delete(channelPath(id))
        await queryClient.invalidateQueries({ queryKey: channelKeys.all, refetchType: 'none' })
      },
      writes,
      invalidatesWhenLost: [channelKeys.all],
      successToast: t('toast.deleted'),
      errorToast: () => [t('toast.failedDelete'), t('toast.failedDeleteDesc')],
    }),
  }
}

async function loadChannel(http: HttpClient, id: string): Promise<ChannelInstance> {
  return toChannel(await http.get<Partial<ChannelInstance>>(channelPath(id)))
}

/**
 * Updates a channel. The mutation takes a function that gets the stored channel and returns the fields to change. It
 * needs the latest version, because the server replaces `config` as a whole.
 */
export function useUpdateChannel(id: string) {
  const { t } = useTexts('channels')
  return useAppMutation({
    mutationFn: async (buildChanges: ChannelChanges, { http }) =>
      http.put(channelPath(id), buildChanges(await loadChannel(http, id))),
    writes: ['channel', id],
    invalidates: [channelKeys.all],
    successToast: t('toast.updated'),
    errorToast: t('toast.failedUpdate'),
  })
}

type ChannelChanges = (stored: ChannelInstance) => Partial<ChannelInstance>

/** Saves changes that are based on the stored channel. Rejects on failure, after showing the error. */
export type UpdateChannel = (buildChanges: ChannelChanges) => Promise<void>

/** A conversation of the channel, as the session list contains it. */
export interface ChannelSession {
  key: string
  label?: string
  agentName?: string
  teamName?: string
  teamId?: string
  messageCount?: number
  updated?: string
  metadata?: { chat_title?: string; display_name?: string } | null
}

/** All conversations of a channel. The gateway identifies the channel by its name here. */
export function useChannelSessions(name: string) {
  const ws = useWs()
  return useQuery({
    queryKey: [...queryKeys.sessions.all, 'of-channel', name],
    queryFn: () =>
      fetchAllPages(
        async (request) => {
          const response = await ws.call<{ sessions?: ChannelSession[] | null; total?: number }>('sessions.list', {
            channel: name,
            ...request,
          })
          return { items: response.sessions ?? [], total: response.total }
        },
        ({ key }) => key,
      ),
    staleTime: 0,
  })
}

const managersKey = (id: string) => [...channelKeys.detail(id), 'managers']

/** The groups of a channel whose managers may instruct the agent. */
export function useManagerGroups(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: managersKey(id),
    queryFn: async () =>
      (await http.get<{ groups?: ChannelManagerGroup[] | null }>(`${channelPath(id)}/writers/groups`))?.groups ?? [],
    staleTime: 0,
  })
}

export function useManagers(id: string, groupId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...managersKey(id), groupId],
    queryFn: async () =>
      (await http.get<{ writers?: ChannelManager[] | null }>(`${channelPath(id)}/writers`, { group_id: groupId }))
        ?.writers ?? [],
    staleTime: 0,
  })
}

export function useManagerChanges(id: string) {
  const { t } = useTexts('channel-detail')
  const invalidates = [managersKey(id)]
  return {
    add: useAppMutation({
      mutationFn: ({ groupId, userId }: { groupId: string; userId: string }, { http }) =>
        http.post(`${channelPath(id)}/writers`, { group_id: groupId, user_id: userId, display_name: '', username: '' }),
      invalidates,
      successToast: t('managers.added'),
      // The form shows the error below its fields.
      errorToast: false,
    }),
    remove: useAppMutation({
      mutationFn: ({ groupId, userId }: { groupId: string; userId: string }, { http }) =>
        http.delete(`${channelPath(id)}/writers/${pathSegment(userId)}?group_id=${encodeURIComponent(groupId)}`),
      invalidates,
      successToast: t('managers.removed'),
      errorToast: t('managers.removeFailed'),
    }),
  }
}
