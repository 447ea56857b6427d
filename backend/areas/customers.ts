import { randomUUID } from 'node:crypto'
import type { Customer } from '@/inbox/customers/use-customers'
import { defineArea, notFound, Refusal } from '../area'
import { lotusCustomers } from '../samples/customers'
import { fold } from '../search'
import { linkCustomer } from './inbox'

export interface CustomersState {
  /** The newest first. */
  customers: Customer[]
}

/** The records of the workspace's customers. */
export const customers = defineArea<CustomersState>({
  name: 'customers',
  seed: ({ slug }) => ({ customers: slug === 'lotus-coffee' ? lotusCustomers() : [] }),
  routes: {
    'GET /v1/customers': ({ state, query }) => {
      const text = fold(query.get('search') ?? '')
      const tag = query.get('tag')
      const status = query.get('status')
      const matching = state.customers.filter((one) => matches(one, text) && (!tag || one.tags?.includes(tag)))
      const found = matching.filter((one) => !status || one.status === status)
      const offset = Number(query.get('offset') ?? 0)
      const limit = Number(query.get('limit')) || 20
      const rows = found.slice(offset, offset + limit)
      return {
        customers: rows.map(({ notes, identities, metadata, ...row }) => row),
        total: found.length,
        facets: {
          active: matching.filter((one) => one.status === 'active').length,
          archived: matching.filter((one) => one.status === 'archived').length,
          tags: [...new Set(state.customers.flatMap((one) => one.tags ?? []))].sort(),
        },
      }
    },
    'POST /v1/customers': (call) => {
      const { state } = call
      const { conversation_id, ...input } = call.params
      const customer: Customer = {
        display_name: '',
        ...input,
        id: randomUUID(),
        status: 'active',
        created_at: new Date().toISOString(),
      }
      if (!customer.display_name.trim()) throw new Refusal('INVALID_REQUEST', 'display_name is required')
      keepMainContacts(customer, input)
      state.customers.unshift(customer)
      if (conversation_id) linkCustomer(call, String(conversation_id), customer.id)
      return { customer }
    },
    'GET /v1/customers/:id': ({ state, path }) => ({ customer: customerOf(state, path.id) }),
    'PUT /v1/customers/:id': ({ state, path, params }) => {
      const customer = customerOf(state, path.id)
      const { id, status, created_at, ...input } = params
      Object.assign(customer, input)
      keepMainContacts(customer, input)
      return { customer }
    },
  },
})

export function customerOf({ customers }: CustomersState, id: string | undefined): Customer {
  const customer = customers.find((one) => one.id === id)
  if (!customer) throw notFound('Customer')
  return customer
}

function matches({ display_name, phone, email, phones, emails }: Customer, text: string): boolean {
  const contacts = [...(phones ?? []), ...(emails ?? [])].map(({ value }) => value)
  return fold([display_name, phone, email, ...contacts].join('\n')).includes(text)
}

/** A number or address sent alone takes the place of the default one in its list. */
function keepMainContacts(customer: Customer, input: Partial<Customer>) {
  for (const [field, list] of [['phone', 'phones'] as const, ['email', 'emails'] as const]) {
    const value = input[field]
    if (value === undefined || input[list]) continue
    const others = (customer[list] ?? []).filter(({ is_default }) => !is_default)
    customer[list] = value ? [{ value, is_default: true }, ...others] : others
  }
}
