import { randomUUID } from 'node:crypto'
import type {
  ChannelInstance,
  ChannelManager,
  ChannelManagerGroup,
  ChannelRuntimeStatus,
} from '@/channels/channel-instance'
import { defineArea, notFound, Refusal } from '../area'
import { lotusCoffeeChannels, riverBooksChannels, type SampleChannel } from '../samples/channels'

export interface ChannelsState {
  channels: SampleChannel[]
  /** When a channel was last told to connect: it takes a moment until it has. */
  connecting: Map<string, number>
  /** Channels whose reconnection the platform refuses. */
  refusesRestart: Set<string>
}

const TIME_TO_CONNECT = 3000

/** The connections to chat platforms. */
export const channels = defineArea<ChannelsState>({
  name: 'channels',
  seed: ({ slug }) => ({
    channels: slug === 'lotus-coffee' ? lotusCoffeeChannels() : riverBooksChannels(),
    connecting: new Map(),
    refusesRestart: new Set(['channel-lotus-instagram']),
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
      const search = query.get('search')?.trim().toLowerCase() ?? ''
      const purpose = query.get('purpose')
      const found = state.channels
        .map(({ instance }) => instance)
        .filter((one) => !purpose || one.purpose === purpose)
        .filter((one) => `${one.name}\n${one.display_name ?? ''}`.toLowerCase().includes(search))
      const offset = Number(query.get('offset') ?? 0)
      const limit = Number(query.get('limit') ?? found.length)
      return { instances: found.slice(offset, offset + limit).map(withMaskedSecrets), total: found.length }
    },
    'POST /v1/channels/instances': ({ state, params }) => {
      const name = String(params.name ?? '').trim()
      if (!name) throw new Refusal('INVALID_REQUEST', 'name is required')
      if (state.channels.some(({ instance }) => instance.name === name))
        throw new Refusal('ALREADY_EXISTS', `A channel with the name "${name}" already exists`)
      const instance: ChannelInstance = {
        channel_type: 'webchat',
        purpose: 'internal',
        agent_id: '',
        enabled: true,
        credentials: {},
        config: {},
        ...params,
        id: `channel-${randomUUID().slice(0, 8)}`,
        name,
        is_default: false,
        has_credentials: false,
      }
      instance.has_credentials = hasCredentials(instance)
      state.channels.push({ instance })
      state.connecting.set(instance.id, Date.now())
      return withMaskedSecrets(instance)
    },
    'GET /v1/channels/instances/:id': ({ state, path }) => withMaskedSecrets(channelOf(state, path.id).instance),
    'PUT /v1/channels/instances/:id': ({ state, path, params }) => {
      const channel = channelOf(state, path.id)
      const { instance } = channel
      const { id, name, credentials, ...changes } = params
      Object.assign(instance, changes)
      if (credentials) {
        const merged = Object.entries({ ...instance.credentials, ...credentials }).filter(([, value]) => value !== '')
        instance.credentials = Object.fromEntries(merged)
        instance.has_credentials = hasCredentials(instance)
        channel.problem = undefined
      }
      if (credentials || changes.enabled) state.connecting.set(instance.id, Date.now())
    },
    'DELETE /v1/channels/instances/:id': ({ state, path }) => {
      const channel = channelOf(state, path.id)
      if (channel.instance.is_default)
        throw new Refusal('FAILED_PRECONDITION', 'The default channel cannot be deleted', 409)
      state.channels.splice(state.channels.indexOf(channel), 1)
    },
    'POST /v1/channels/instances/:id/restart': ({ state, path }) => {
      const channel = channelOf(state, path.id)
      if (state.refusesRestart.has(channel.instance.id))
        throw new Refusal('UNAVAILABLE', 'The platform does not take connections right now')
      if (channel.problem?.failure_kind !== 'auth') channel.problem = undefined
      state.connecting.set(channel.instance.id, Date.now())
    },

    'GET /v1/channels/instances/:id/writers/groups': ({ state, path }) => {
      const groups = new Map<string, ChannelManagerGroup>()
      for (const { group_id } of channelOf(state, path.id).managers ?? [])
        groups.set(group_id, { group_id, writer_count: (groups.get(group_id)?.writer_count ?? 0) + 1 })
      return { groups: [...groups.values()] }
    },
    'GET /v1/channels/instances/:id/writers': ({ state, path, query }) => ({
      writers: (channelOf(state, path.id).managers ?? [])
        .filter(({ group_id }) => group_id === query.get('group_id'))
        .map(({ group_id, ...manager }): ChannelManager => manager),
    }),
    'POST /v1/channels/instances/:id/writers': ({ state, path, params }) => {
      const channel = channelOf(state, path.id)
      const { group_id, user_id, display_name = '', username = '' } = params
      if (!group_id || !user_id) throw new Refusal('INVALID_REQUEST', 'group_id and user_id are required')
      if (channel.managers?.some((one) => one.group_id === group_id && one.user_id === user_id))
        throw new Refusal('ALREADY_EXISTS', 'This user already manages the group')
      channel.managers = [...(channel.managers ?? []), { group_id, user_id, display_name, username }]
    },
    'DELETE /v1/channels/instances/:id/writers/:userId': ({ state, path, query }) => {
      const channel = channelOf(state, path.id)
      const group = query.get('group_id')
      channel.managers = channel.managers?.filter((one) => one.group_id !== group || one.user_id !== path.userId)
    },

    'GET /v1/channels/instances/:id/facebook-webhook': ({ state, path }) => {
      const token = channelOf(state, path.id).instance.credentials?.verify_token
      return { verify_token: token, uses_legacy_token: !token }
    },
    'POST /v1/channels/instances/validate/facebook': ({ params }) => {
      const problem = tokenProblem(params.page_access_token)
      return problem ?? { success: true, page_name: `Page ${params.page_id ?? ''}`.trim(), picture_url: '' }
    },
    'POST /v1/channels/instances/validate/instagram': ({ params }) => {
      const account = { instagram_account_id: '1784', username: 'lotuscoffee.vn', name: 'Lotus Coffee' }
      return tokenProblem(params.access_token) ?? { success: true, ...account, account_type: 'BUSINESS' }
    },
  },
})

function channelOf(state: ChannelsState, id: string | undefined): SampleChannel {
  const channel = state.channels.find(({ instance }) => instance.id === id)
  if (!channel) throw notFound('Channel')
  return channel
}

function statusOf(state: ChannelsState, { instance, problem, summary }: SampleChannel): ChannelRuntimeStatus {
  const { id, enabled, name, display_name } = instance
  const about = { enabled, name, display_name: display_name ?? undefined, checked_at: new Date().toISOString() }
  if (!enabled) return { ...about, running: false, state: 'stopped', summary: '' }
  if (Date.now() - (state.connecting.get(id) ?? 0) < TIME_TO_CONNECT)
    return { ...about, running: false, state: 'starting', summary: 'Connecting' }
  if (problem) return { ...about, ...problem }
  return { ...about, running: true, state: 'healthy', summary: summary ?? 'Connected', consecutive_failures: 0 }
}

/** The web site's chat needs none, a personal account signs in by its code. */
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

/** Two tokens are known to fail, so that a form can be tried with them. */
function tokenProblem(token: unknown) {
  if (token === 'bad') return { success: false, error: 'The platform refused this token' }
  if (token === 'taken')
    return { success: false, error: 'This account is connected to another workspace', tenant_name: 'River Books' }
}
