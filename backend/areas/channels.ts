import { randomUUID } from 'node:crypto'
import type { ChannelInstance, ChannelRuntimeStatus } from '@/channels/channel-instance'
import { type Call, defineArea, notFound, pageOf, RequestError, samplesFor } from '../area'
import { lotusCoffeeChannels, riverBooksChannels, type SampleChannel } from '../samples/channels'
import { fold } from '../search'

export interface ChannelsState {
  channels: SampleChannel[]
  /** The ids of the channels that are connecting, which takes some seconds. */
  connecting: Set<string>
}

const TIME_TO_CONNECT = 3000

/** The connections to chat platforms. */
export const channels = defineArea<ChannelsState>({
  name: 'channels',
  seed: (workspace) => ({
    channels: samplesFor(workspace, lotusCoffeeChannels, riverBooksChannels),
    connecting: new Set(),
  }),
  reads: {
    'channels.status': ({ state }) => ({
      channels: Object.fromEntries(
        state.channels
          .filter(({ instance }) => !instance.enabled || instance.has_credentials)
          .map((channel) => [channel.instance.id, statusOf(state, channel)]),
      ),
    }),
    'channels.list': ({ state }) => ({ channels: state.channels.map(({ instance }) => instance.name) }),
  },
  routes: {
    'GET /v1/channels/instances': ({ state, query }) => {
      const search = fold(query.get('search') ?? '')
      const purpose = query.get('purpose')
      const found = state.channels
        .map(({ instance }) => instance)
        .filter((one) => !purpose || one.purpose === purpose)
        .filter((one) => fold(`${one.name}\n${one.display_name ?? ''}`).includes(search))
      return { instances: pageOf(found, query, found.length).map(withMaskedSecrets), total: found.length }
    },
    'POST /v1/channels/instances': (call) => {
      const { state, params } = call
      const name = String(params.name ?? '').trim()
      if (!name) throw new RequestError('INVALID_REQUEST', 'name is required')
      if (state.channels.some(({ instance }) => instance.name === name))
        throw new RequestError('ALREADY_EXISTS', `A channel with the name "${name}" already exists`)
      const instance: ChannelInstance = {
        channel_type: 'webchat',
        purpose: 'internal',
        agent_id: '',
        enabled: true,
        credentials: {},
        config: {},
        ...params,
        id: randomUUID(),
        name,
        is_default: false,
        has_credentials: false,
      }
      instance.has_credentials = hasCredentials(instance)
      // Users expect a new channel at the top of the list.
      state.channels.unshift({ instance })
      connect(call, instance.id)
      return withMaskedSecrets(instance)
    },
    'GET /v1/channels/instances/:id': ({ state, path }) => withMaskedSecrets(channelOf(state, path.id).instance),
    'PUT /v1/channels/instances/:id': (call) => {
      const { state, path, params } = call
      const channel = channelOf(state, path.id)
      const { instance } = channel
      const { id, name, credentials, ...changes } = params
      Object.assign(instance, changes)
      if (credentials) {
        const merged = Object.entries({ ...instance.credentials, ...credentials }).filter(([, value]) => value !== '')
        instance.credentials = Object.fromEntries(merged)
        instance.has_credentials = hasCredentials(instance)
        channel.failedStatus = undefined
      }
      if (credentials || changes.enabled) connect(call, instance.id)
    },
    'DELETE /v1/channels/instances/:id': ({ state, path }) => {
      const channel = channelOf(state, path.id)
      if (channel.instance.is_default)
        throw new RequestError('FAILED_PRECONDITION', 'The default channel cannot be deleted', 409)
      state.channels.splice(state.channels.indexOf(channel), 1)
    },
    'POST /v1/channels/instances/:id/restart': (call) => {
      const channel = channelOf(call.state, call.path.id)
      if (channel.failedStatus?.remediation?.code === 'wait')
        throw new RequestError('UNAVAILABLE', 'The platform does not take connections right now')
      if (channel.failedStatus?.failure_kind !== 'auth') channel.failedStatus = undefined
      connect(call, channel.instance.id)
    },
  },
})

export function channelOf(state: ChannelsState, id: string | undefined): SampleChannel {
  const channel = state.channels.find(({ instance }) => instance.id === id)
  if (!channel) throw notFound('Channel')
  return channel
}

/** Connects a channel, and then notifies the inbox, where replies wait for it. */
export function connect({ state, send }: Pick<Call<ChannelsState>, 'state' | 'send'>, id: string) {
  state.connecting.add(id)
  setTimeout(() => {
    state.connecting.delete(id)
    send('customer_inbox.updated', {})
  }, TIME_TO_CONNECT).unref()
}

export function statusOf(
  state: ChannelsState,
  { instance, failedStatus, summary }: SampleChannel,
): ChannelRuntimeStatus {
  const { id, enabled, name, display_name } = instance
  const details = { enabled, name, display_name: display_name ?? undefined, checked_at: new Date().toISOString() }
  if (!enabled) return { ...details, running: false, state: 'stopped', summary: '' }
  if (state.connecting.has(id)) return { ...details, running: false, state: 'starting', summary: 'Connecting' }
  if (failedStatus) return { ...details, ...failedStatus }
  return { ...details, running: true, state: 'healthy', summary: summary ?? 'Connected', consecutive_failures: 0 }
}

/** Web chats need no credentials. Personal accounts get theirs when the user scans the QR code. */
function hasCredentials({ channel_type, credentials }: ChannelInstance): boolean {
  return channel_type === 'webchat' || Object.keys(credentials ?? {}).length > 0
}

function withMaskedSecrets(instance: ChannelInstance): ChannelInstance {
  const credentials = Object.entries(instance.credentials ?? {}).map(([key, value]) => [
    key,
    /token|secret|key|cookie|password/.test(key) ? '********' : value,
  ])
  return { ...instance, credentials: Object.fromEntries(credentials) }
}
