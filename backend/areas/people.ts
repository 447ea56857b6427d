import type { Contact, ContactMap } from '@/foundation/people/contact'
import type { FoundUser } from '@/foundation/people/use-user-picker'
import { defineArea } from '../area'
import { fold } from '../search'

export interface PeopleState {
  /** Who wrote to the workspace on its channels. */
  contacts: Contact[]
  /** Who may sign in to it. */
  users: FoundUser[]
}

/** Looks people up for every screen: by their ids, or by a part of their name. */
export const people = defineArea<PeopleState>({
  name: 'people',
  seed: ({ slug }) =>
    slug === 'lotus-coffee'
      ? { contacts: LOTUS_CONTACTS, users: USERS }
      : { contacts: [], users: USERS.filter(({ role }) => role === 'owner') },
  routes: {
    'GET /v1/contacts/resolve': ({ state, query }) => {
      const known = [...state.users.map(asContact), ...state.contacts]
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

const LOTUS_CONTACTS: Contact[] = [
  contact('1', 'zalo:8801234567890', 'Nguyễn Thị Mai', 'zalo', 2),
  contact('2', 'zalo:8809876543210', 'Trần Quốc Bảo', 'zalo', 9),
  contact('3', 'zalo:8805550001111', 'Phạm Ngọc Lan', 'zalo', 27),
  contact('4', 'facebook:24680135791', 'Lê Minh Đức', 'facebook', 1),
  contact('5', 'facebook:24680135792', 'Hoàng Anh Thư', 'facebook', 50),
  { ...contact('6', '386246614', 'Vũ Gia Huy', 'telegram', 5), username: 'giahuy' },
  { ...contact('7', '386246615', '', 'telegram', 73), username: 'coffee_an' },
  { ...contact('8', '-1001482236', 'Ca sáng – Quận 1', 'telegram', 0.5), contact_type: 'group' },
  { ...contact('9', '-1001482237', 'Pha chế', 'telegram', 12), contact_type: 'group' },
]

function contact(id: string, sender_id: string, name: string, channel_type: string, hoursAgo: number): Contact {
  return {
    id: `contact-${id}`,
    sender_id,
    display_name: name,
    channel_type,
    contact_type: 'user',
    last_seen_at: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
  }
}
