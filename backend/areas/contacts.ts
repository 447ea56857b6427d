import type { Contact } from '@/foundation/people/contact'
import { type Call, defineArea, pageOf, RequestError } from '../area'
import { fold } from '../search'
import { people } from './people'

/** Lists the contacts of the workspace, and links those that are the same person. */
export const contacts = defineArea({
  name: 'contacts',
  seed: () => ({}),
  routes: {
    'GET /v1/contacts': ({ stateOf, query }) => {
      const text = fold(query.get('search') ?? '')
      const matchesParam = (name: string, value: string | undefined) => (query.get(name) ?? value) === value
      const found = stateOf(people).contacts.filter(
        ({ display_name, username, sender_id, channel_type, contact_type }) =>
          matchesParam('channel_type', channel_type) &&
          matchesParam('contact_type', contact_type) &&
          fold([display_name, username, sender_id].join('\n')).includes(text),
      )
      return { contacts: pageOf(found, query), total: found.length }
    },
    'POST /v1/contacts/merge': (call) => {
      const id = call.params.create_user ? createUser(call) : userOf(call)
      for (const contact of selectedContacts(call)) contact.merged_id = id
    },
    'POST /v1/contacts/unmerge': (call) => {
      for (const contact of selectedContacts(call)) contact.merged_id = undefined
    },
  },
})

function selectedContacts({ stateOf, params }: Call<unknown>): Contact[] {
  const ids: string[] = params.contact_ids ?? []
  return stateOf(people).contacts.filter(({ id }) => ids.includes(id))
}

function userOf({ stateOf, params }: Call<unknown>): string {
  const user = stateOf(people).users.find(({ id, uuid }) => [id, uuid].includes(params.tenant_user_id))
  if (!user) throw new RequestError('INVALID_REQUEST', 'There is no such user in this workspace')
  return user.id
}

function createUser({ stateOf, params }: Call<unknown>): string {
  const { user_id: id, display_name } = params.create_user
  const { users } = stateOf(people)
  if (users.some((user) => user.id === id)) throw new RequestError('ALREADY_EXISTS', `There is already a user "${id}"`)
  users.push({ id, display_name: display_name ?? id, role: 'viewer', source: 'tenant_user' })
  return id
}
