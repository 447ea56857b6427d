import { randomUUID } from 'node:crypto'
import type { Contact, ContactMap } from '@/foundation/people/contact'
import type { FoundUser } from '@/foundation/people/use-user-picker'
import { defineArea, samplesFor } from '../area'
import { lotusContacts } from '../samples/contacts'
import { fold } from '../search'

export interface PeopleState {
  /** People and groups that have written to the workspace on its channels. */
  contacts: Contact[]
  /** The members of the workspace. */
  users: FoundUser[]
  /** Removed members. The history still shows their names. */
  formerUsers: FoundUser[]
}

/** Finds people by their ids, or by a part of their names. */
export const people = defineArea<PeopleState>({
  name: 'people',
  seed: (workspace) => ({
    contacts: samplesFor(workspace, lotusContacts, () => []),
    users: samplesFor(
      workspace,
      () => USERS,
      () => USERS.filter(({ role }) => role === 'owner'),
    ),
    formerUsers: [],
  }),
  join: ({ users }, { id, name }, role) => {
    if (!users.some((user) => user.id === id))
      users.push({ id, uuid: randomUUID(), display_name: name, role, source: 'tenant_user' })
  },
  routes: {
    'GET /v1/contacts/resolve': ({ state, query }) => {
      const known = [...[...state.users, ...state.formerUsers].map(asContact), ...state.contacts]
      const contacts: ContactMap = {}
      for (const id of (query.get('ids') ?? '').split(',')) {
        const contact = known.find((one) => one.id === id || one.sender_id === id)
        if (contact) contacts[id] = contact
      }
      return { contacts }
    },
    'GET /v1/users/search': ({ state, query }) => {
      const text = fold(query.get('q') ?? '')
      const source = query.get('source')
      const peerKind = query.get('peer_kind')
      const contacts = state.contacts.filter((one) => !peerKind || one.contact_type === KIND_OF_PEER[peerKind])
      const found = [...state.users, ...contacts.map(asFoundUser)]
        .filter((user) => !source || user.source === source)
        .filter((user) => fold(`${user.display_name} ${user.username} ${user.id}`).includes(text))
      return { results: found.slice(0, Number(query.get('limit')) || 30) }
    },
  },
})

const KIND_OF_PEER: Record<string, Contact['contact_type']> = { direct: 'user', user: 'user', group: 'group' }

function asContact({ id, display_name, username }: FoundUser): Contact {
  return { id, display_name, username }
}

function asFoundUser({ id, sender_id, display_name, username, channel_type, merged_id }: Contact): FoundUser {
  return {
    id: sender_id ?? id,
    display_name,
    username,
    source: 'contact',
    channel_type,
    merged_tenant_user_id: merged_id,
  }
}

const USERS: FoundUser[] = [
  ['user-owner', '7d0f6a52-1c0e-4a51-8f0b-2f7f3b9a1001', 'Olivia Owner', 'owner'],
  ['user-admin', '7d0f6a52-1c0e-4a51-8f0b-2f7f3b9a1002', 'Adam Admin', 'admin'],
  ['user-operator', '7d0f6a52-1c0e-4a51-8f0b-2f7f3b9a1003', 'Oscar Operator', 'operator'],
  ['user-viewer', '7d0f6a52-1c0e-4a51-8f0b-2f7f3b9a1004', 'Vera Viewer', 'viewer'],
].map(([id = '', uuid, display_name, role]) => ({ id, uuid, display_name, role, source: 'tenant_user' }))
