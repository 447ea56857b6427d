import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import type { ChannelInstance, ChannelInstanceFilter } from './channel-instance'

/**
 * The workspace's channels, and what changes them. With a `purpose` all channels of it come at once (the first 200)
 * and the caller pages them; without one the server does.
 */
export function useChannelInstances(filter: ChannelInstanceFilter = {}, enabled = true) {
  const http = useHttp()
  const queryClient = useQueryClient()
  const query = useQuery({
    queryKey: queryKeys.channels.list({ ...filter }),
    queryFn: () => loadInstances(http, filter),
    enabled,
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  })
  const list = (enabled && query.data) || NOTHING
  /** Marks everything about channels stale; settles when what is on screen has been fetched again. */
  const refresh = () => queryClient.invalidateQueries({ queryKey: queryKeys.channels.all })

  return {
    instances: list.instances,
    total: list.total,
    loading: enabled && query.isLoading,
    isError: query.isError,
    /** For `DataState`. */
    query,
    refresh,
    ...instanceChanges(http, refresh),
  }
}

interface InstanceList {
  instances: ChannelInstance[]
  total: number
}

/** The same object every time, so that nothing derived from it is made anew while there is none. */
const NOTHING: InstanceList = { instances: [], total: 0 }

const ADDRESS = '/v1/channels/instances'

async function loadInstances(http: HttpClient, filter: ChannelInstanceFilter): Promise<InstanceList> {
  const { search, limit, offset, purpose } = filter
  const answer = await http.get<Partial<InstanceList> | undefined>(ADDRESS, {
    search,
    limit: limit && (purpose ? '200' : String(limit)),
    offset: offset === undefined ? undefined : purpose ? '0' : String(offset),
    purpose,
  })
  const instances = answer?.instances ?? []
  if (!purpose) return { instances, total: answer?.total ?? 0 }
  // The server may or may not have filtered by purpose.
  const kept = instances.filter((instance) => instance.purpose === purpose)
  return { instances: kept, total: kept.length }
}

/** Each shows its own toasts; a failure also reaches the caller, who keeps what the user entered. */
function instanceChanges(http: HttpClient, refresh: () => Promise<void>) {
  async function change<Answer>(texts: ChangeTexts, send: () => Promise<Answer>): Promise<Answer> {
    // The inbox and the overview change channels too, without having these texts.
    await translator.load('channels')
    let answer: Answer
    try {
      answer = await send()
    } catch (failure) {
      console.error(texts.log, failure)
      toast.error(translator.t(texts.failed), translator.t(texts.failedDesc))
      throw failure
    }
    await refresh()
    return answer
  }

  return {
    /** Gives the server's record of the new channel. */
    async createInstance(instance: Partial<ChannelInstance> & { name: string }): Promise<ChannelInstance> {
      const created = await change(CREATE, () => http.post<ChannelInstance>(ADDRESS, instance))
      toast.success(
        translator.t('channels:toast.created'),
        translator.t('channels:toast.createdDesc', { name: instance.name }),
      )
      return created
    },
    /** Sends only the fields given. */
    async updateInstance(id: string, changes: Partial<ChannelInstance>): Promise<void> {
      await change(UPDATE, () => http.put(addressOf(id), changes))
      toast.success(translator.t('channels:toast.updated'))
    },
    async deleteInstance(id: string): Promise<void> {
      await change(DELETE, () => http.delete(addressOf(id)))
      toast.success(translator.t('channels:toast.deleted'))
    },
    /** Asks the backend to connect the channel anew. */
    async restartInstance(id: string): Promise<void> {
      await change(RESTART, () => http.post(`${addressOf(id)}/restart`, {}))
      toast.success(translator.t('channels:toast.restartRequested'))
    },
  }
}

function addressOf(id: string): string {
  return `${ADDRESS}/${pathSegment(id)}`
}

interface ChangeTexts {
  log: string
  failed: Parameters<typeof translator.t>[0]
  failedDesc: Parameters<typeof translator.t>[0]
}

const CREATE: ChangeTexts = {
  log: 'Failed to create channel instance:',
  failed: 'channels:toast.failedCreate',
  failedDesc: 'channels:toast.failedCreateDesc',
}
const UPDATE: ChangeTexts = {
  log: 'Failed to update channel instance:',
  failed: 'channels:toast.failedUpdate',
  failedDesc: 'channels:toast.failedUpdateDesc',
}
const DELETE: ChangeTexts = {
  log: 'Failed to delete channel instance:',
  failed: 'channels:toast.failedDelete',
  failedDesc: 'channels:toast.failedDeleteDesc',
}
const RESTART: ChangeTexts = {
  log: 'Failed to restart channel instance:',
  failed: 'channels:toast.failedRestart',
  failedDesc: 'channels:toast.failedRestartDesc',
}
