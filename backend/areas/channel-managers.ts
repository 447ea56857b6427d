import type { ChannelManager } from '@/channels/channel-instance'
import { defineArea, RequestError } from '../area'

interface ManagersState {
  /** By channel id, then by group id. */
  groups: Record<string, Record<string, ChannelManager[]>>
}

/** The people who may instruct the agent in the groups of a channel. */
export const channelManagers = defineArea<ManagersState>({
  name: 'channel-managers',
  seed: ({ slug }) => ({ groups: slug === 'lotus-coffee' ? lotusManagers() : {} }),
  routes: {
    'GET /v1/channels/instances/:id/writers/groups': ({ state, path }) => ({
      groups: Object.entries(groupsOf(state, path.id)).map(([group_id, managers]) => ({
        group_id,
        writer_count: managers.length,
      })),
    }),
    'GET /v1/channels/instances/:id/writers': ({ state, path, query }) => ({
      writers: groupsOf(state, path.id)[query.get('group_id') ?? ''] ?? [],
    }),
    'POST /v1/channels/instances/:id/writers': ({ state, path, params }) => {
      const { group_id, user_id, display_name = '', username = '' } = params
      const groups = groupsOf(state, path.id)
      groups[group_id] ??= []
      const managers = groups[group_id] as ChannelManager[]
      if (managers.some((manager) => manager.user_id === user_id))
        throw new RequestError('ALREADY_EXISTS', 'This person manages the group already')
      managers.push({ user_id, display_name, username })
    },
    'DELETE /v1/channels/instances/:id/writers/:userId': ({ state, path, query }) => {
      const groups = groupsOf(state, path.id)
      const id = query.get('group_id') ?? ''
      groups[id] = (groups[id] ?? []).filter((manager) => manager.user_id !== path.userId)
    },
  },
})

function groupsOf(state: ManagersState, channelId = ''): Record<string, ChannelManager[]> {
  state.groups[channelId] ??= {}
  return state.groups[channelId] as Record<string, ChannelManager[]>
}

function lotusManagers(): ManagersState['groups'] {
  return {
    'channel-lotus-club': {
      'group:telegram:-1001482236': [
        { user_id: '386246614', display_name: 'Vũ Gia Huy', username: 'giahuy' },
        { user_id: '386246615', display_name: '', username: 'coffee_an' },
      ],
      'group:telegram:-1001482237': [{ user_id: '771042', display_name: '', username: '' }],
      'barista-lounge': [],
    },
  }
}
