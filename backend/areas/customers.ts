import { randomUUID } from 'node:crypto'
import Papa from 'papaparse'
import type { Customer, CustomerNote } from '@/inbox/customers/use-customers'
import { type Area, allow, byId, type Call, defineArea, notFound, pageOf, RequestError } from '../area'
import { lotusCustomers } from '../samples/customers'
import { fold } from '../search'

export interface CustomersState {
  /** Newest first. */
  customers: Customer[]
}

export const customers: Area<CustomersState> = defineArea<CustomersState>({
  name: 'customers',
  seed: ({ slug }) => ({ customers: slug === 'lotus-coffee' ? lotusCustomers() : [] }),
  routes: {
    'GET /v1/customers': ({ state, query }) => {
      const { matching, found } = search(state, query)
      return {
        customers: pageOf(found, query).map(({ notes, identities, metadata, ...row }) => row),
        total: found.length,
        facets: {
          active: matching.filter((one) => one.status === 'active').length,
          archived: matching.filter((one) => one.status === 'archived').length,
          tags: [...new Set(state.customers.flatMap((one) => one.tags ?? []))].sort(),
        },
      }
    },
    'GET /v1/customers/:id': ({ state, path }) => ({ customer: customerOf(state, path.id) }),
    'PUT /v1/customers/:id': ({ state, path, params }) => {
      const customer = customerOf(state, path.id)
      const { id, status, created_at, ...input } = params
      Object.assign(customer, input)
      updateDefaultContacts(customer, input)
      return { customer }
    },
    'POST /v1/customers/:id/archive': allow('admin', ({ state, path }) => {
      customerOf(state, path.id).status = 'archived'
    }),
    'POST /v1/customers/:id/restore': allow('admin', ({ state, path }) => {
      customerOf(state, path.id).status = 'active'
    }),
    'POST /v1/customers/:id/notes': allow('viewer', ({ state, path, params, user }) => {
      const note: CustomerNote = {
        id: randomUUID(),
        body: bodyOf(params),
        created_by: user.id,
        created_by_name: user.name,
        created_at: new Date().toISOString(),
      }
      const customer = customerOf(state, path.id)
      customer.notes = [note, ...(customer.notes ?? [])]
    }),
    'PUT /v1/customers/:id/notes/:noteId': ({ state, path, params }) => {
      const note = customerOf(state, path.id).notes?.find(({ id }) => id === path.noteId)
      if (!note) throw notFound('Note')
      note.body = bodyOf(params)
    },
    'DELETE /v1/customers/:id/notes/:noteId': ({ state, path }) => {
      const customer = customerOf(state, path.id)
      customer.notes = customer.notes?.filter(({ id }) => id !== path.noteId)
    },
    'GET /v1/customers/export.csv': ({ state, query }) => {
      const lines = search(state, query).found.map(({ display_name, phone, email, status, tags, created_at }) => ({
        display_name,
        phone,
        email,
        status,
        tags: tags?.join(', '),
        created_at,
      }))
      return new Response(`\ufeff${Papa.unparse(lines, { escapeFormulae: true })}`, {
        headers: { 'content-type': 'text/csv; charset=utf-8' },
      })
    },
  },
})

/** `matching` ignores the status filter, because the response also contains the number of customers by status. */
function search({ customers }: CustomersState, query: URLSearchParams) {
  const text = fold(query.get('search') ?? '')
  const tag = query.get('tag')
  const status = query.get('status')
  const matching = customers.filter((one) => matches(one, text) && (!tag || one.tags?.includes(tag)))
  return { matching, found: matching.filter((one) => !status || one.status === status) }
}

export function addCustomer({ customers }: CustomersState, input: Partial<Customer>): Customer {
  const customer: Customer = {
    display_name: '',
    ...input,
    id: randomUUID(),
    status: 'active',
    created_at: new Date().toISOString(),
  }
  if (!customer.display_name.trim()) throw new RequestError('INVALID_REQUEST', 'display_name is required')
  updateDefaultContacts(customer, input)
  customers.unshift(customer)
  return customer
}

function bodyOf({ body }: Call<unknown>['params']): string {
  if (!String(body ?? '').trim()) throw new RequestError('INVALID_REQUEST', 'The note is empty')
  return String(body)
}

export function customerOf({ customers }: CustomersState, id: string | undefined): Customer {
  return byId(customers, id, 'Customer')
}

function matches({ display_name, phone, email, phones, emails }: Customer, text: string): boolean {
  const contacts = [...(phones ?? []), ...(emails ?? [])].map(({ value }) => value)
  return fold([display_name, phone, email, ...contacts].join('\n')).includes(text)
}

/** If only `phone` or `email` is sent, it replaces the default entry in `phones` or `emails`. */
function updateDefaultContacts(customer: Customer, input: Partial<Customer>) {
  for (const [field, list] of [['phone', 'phones'] as const, ['email', 'emails'] as const]) {
    const value = input[field]
    if (value === undefined || input[list]) continue
    const entries = customer[list] ?? []
    const others = entries.filter(({ is_default }) => !is_default)
    const defaultEntry = entries.find(({ is_default }) => is_default)
    customer[list] = value ? [{ ...defaultEntry, value, is_default: true }, ...others] : others
  }
}
