import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { fetchAllPages } from '@/foundation/data/fetch-all-pages'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import type { ChannelInstance, ChannelInstanceFilter } from './channel-instance'

/** The start of all query keys of channels. Their health has its own key. */
export const channelKeys = {
  all: ['channels'],
  detail: (id: string) => ['channels', 'detail', id],
}

/** All channels of the workspace that match the filter, not just one page. */
export function useChannelInstances(filter: ChannelInstanceFilter = {}) {
  const http = useHttp()
  const queryClient = useQueryClient()
  const query = useQuery({
    queryKey: [...channelKeys.all, { ...filter }],
    queryFn: () => loadInstances(http, filter),
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  })

  return {
    /** For `DataState`. */
    query,
    instances: query.data ?? NO_CHANNELS,
    loading: query.isLoading,
    isError: query.isError,
    /** Invalidates everything about channels. Resolves once the visible data has been refetched. */
    refresh: () => queryClient.invalidateQueries({ queryKey: channelKeys.all }),
    ...useChannelChanges(),
  }
}

/** A stable reference, so that values derived from it aren't recomputed while there are no channels. */
const NO_CHANNELS: ChannelInstance[] = []

const CHANNELS_PATH = '/v1/channels/instances'

async function loadInstances(http: HttpClient, filter: ChannelInstanceFilter): Promise<ChannelInstance[]> {
  const instances = await fetchAllPages(
    async ({ limit, offset }) => {
      const query = { ...filter, limit: String(limit), offset: String(offset) }
      const response = await http.get<{ instances?: ChannelInstance[] | null; total?: number } | undefined>(
        CHANNELS_PATH,
        query,
      )
      return { items: (response?.instances ?? []).map(toChannel), total: response?.total }
    },
    ({ id }) => id,
  )
  // The server may ignore the purpose.
  return filter.purpose ? instances.filter(({ purpose }) => purpose === filter.purpose) : instances
}

/** The agent id that the platform stores for channels without an agent. */
const NOBODY = '00000000-0000-0000-0000-000000000000'

const EMPTY: ChannelInstance = {
  id: '',
  name: '',
  channel_type: '',
  purpose: 'internal',
  agent_id: '',
  enabled: false,
  is_default: false,
  has_credentials: false,
}

/** Fills in missing and null fields, so that screens can rely on them. */
export function toChannel(response: Partial<ChannelInstance>): ChannelInstance {
  const channel = { ...EMPTY, ...withoutNulls(response) }
  return channel.agent_id === NOBODY ? { ...channel, agent_id: '' } : channel
}

/** The mutations of the workspace's channels. */
export function useChannelChanges() {
  const { t } = useTexts('channels')
  const invalidates = [channelKeys.all]
  return {
    /** Resolves to the server's record of the new channel. The dialog shows why creating failed. */
    createInstance: useAppMutation({
      creates: true,
      mutationFn: (instance: Partial<ChannelInstance> & { name: string }, { http }) =>
        http.post<ChannelInstance>(CHANNELS_PATH, instance),
      invalidates,
      successToast: (_, { name }) => [t('toast.created'), t('toast.createdDesc', { name })],
      errorToast: () => t('toast.failedCreate'),
    }),
    assignAgent: useAppMutation({
      mutationFn: ({ id, agent_id }: Pick<ChannelInstance, 'id' | 'agent_id'>, { http }) =>
        http.put(channelPath(id), { agent_id }),
      writes: ({ id }) => ['channel', id],
      invalidates,
      successToast: t('toast.updated'),
      errorToast: () => [t('toast.failedUpdate'), t('toast.failedUpdateDesc')],
    }),
    deleteInstance: useAppMutation({
      mutationFn: (id: string, { http }) => http.delete(channelPath(id)),
      writes: (id) => ['channel', id],
      invalidates,
      successToast: t('toast.deleted'),
      errorToast: () => [t('toast.failedDelete'), t('toast.failedDeleteDesc')],
    }),
    /** Asks the backend to reconnect the channel. */
    restartInstance: useAppMutation({
      mutationFn: (id: string, { http }) => http.post(`${channelPath(id)}/restart`, {}),
      writes: (id) => ['channel', id],
      invalidates,
      successToast: t('toast.restartRequested'),
      errorToast: () => [t('toast.failedRestart'), t('toast.failedRestartDesc')],
    }),
  }
}

function channelPath(id: string): string {
  return `${CHANNELS_PATH}/${pathSegment(id)}`
}
