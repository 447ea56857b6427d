import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows, withoutNulls } from '@/foundation/data/normalize-rows'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'

export type CustomerGender = 'male' | 'female' | 'other'
export type CustomerStatus = 'active' | 'archived'

export interface Customer {
  id: string
  /** May be empty. */
  display_name: string
  /** The default entry of `phones`. */
  phone?: string
  /** The default entry of `emails`. */
  email?: string
  phones?: CustomerContactPoint[] | null
  emails?: CustomerContactPoint[] | null
  shipping_addresses?: CustomerShippingAddress[] | null
  /** Empty if unspecified. Older records may contain other words. */
  gender?: string
  tags?: string[] | null
  /** An archived customer can't be linked to further conversations. */
  status: CustomerStatus
  retail_details?: CustomerRetailDetails | null
  created_at: string
  /** Set by other systems. Lists contain neither this field nor the ones below. */
  metadata?: Record<string, unknown> | null
  notes?: CustomerNote[] | null
  identities?: CustomerIdentity[] | null
}

/** A phone number or an email address. */
export interface CustomerContactPoint {
  value: string
  /** Such as "work". */
  label?: string
  is_default?: boolean
}

export interface CustomerShippingAddress {
  recipient_name: string
  recipient_phone: string
  address: string
  province?: string
  district?: string
  commune?: string
  is_default?: boolean
}

interface CustomerRetailDetails {
  /** YYYY-MM-DD; older records may have other formats. */
  date_of_birth?: string
  referral_code?: string
  /** Blocked for transactions. */
  is_block?: boolean
  /** The staff member in charge of the customer. A name; some records contain an id. */
  assigned_user_name?: string
  /** The tier, such as "VIP". */
  level_name?: string
}

export interface CustomerNote {
  id: string
  body: string
  created_by: string
  created_by_name: string
  created_at: string
}

/** The customer's account on a chat platform. */
interface CustomerIdentity {
  id: string
  channel_type: string
  display_name: string
  external_id: string
}

export interface CustomerFacets {
  active: number
  archived: number
  tags: string[]
}

export interface CustomerListParams {
  search?: string
  /** Omitted for all customers. */
  status?: CustomerStatus
  tag?: string
  limit: number
  offset: number
}

interface CustomerList {
  items: Customer[]
  /** The number of customers on all pages. */
  total: number
  /** Not sent by all servers. */
  facets?: CustomerFacets
}

/** The query keys of the customers. `all` is the prefix of each, also of a customer's conversations and summaries. */
export const customerKeys = {
  all: ['customers'],
  list: (params: CustomerListParams) => ['customers', 'list', params],
  detail: (id: string) => ['customers', 'detail', id],
}

/** One page of customers, also for pickers. The previous rows stay until the next ones are loaded. */
export function useCustomers(params: CustomerListParams, enabled = true) {
  const http = useHttp()
  return useQuery({
    queryKey: customerKeys.list(params),
    queryFn: () => loadCustomers(http, params),
    enabled,
    staleTime: 15_000,
    placeholderData: keepPreviousData,
  })
}

/** The customers page by page, for the list. The page size isn't saved as a preference. */
export function useCustomerPages(filter: Omit<CustomerListParams, 'limit' | 'offset'>) {
  const http = useHttp()
  const [pageSize, setPageSize] = useState(20)
  const { query, pagination } = usePaginatedQuery({
    queryKey: (request) => customerKeys.list({ ...filter, ...request }),
    queryFn: (request) => loadCustomers(http, { ...filter, ...request }),
    pageSize,
    staleTime: 15_000,
  })
  return { query, pagination: { ...pagination, onPageSizeChange: setPageSize } }
}

async function loadCustomers(http: HttpClient, params: CustomerListParams): Promise<CustomerList> {
  const { limit, offset, ...filter } = params
  const response = await http.get<{
    customers?: Customer[] | null
    total?: number | null
    facets?: Partial<CustomerFacets> | null
  }>('/v1/customers', { ...filter, limit: String(limit), offset: String(offset) })
  return {
    items: response?.customers?.map(normalizeCustomer) ?? [],
    total: response?.total ?? 0,
    facets: response?.facets ? { active: 0, archived: 0, tags: [], ...withoutNulls(response.facets) } : undefined,
  }
}

/** `data` is null when the response contains no customer. */
export function useCustomer(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: customerKeys.detail(id),
    queryFn: () => loadCustomer(http, id),
    staleTime: 15_000,
  })
}

export async function loadCustomer(http: HttpClient, id: string): Promise<Customer | null> {
  const response = await http.get<{ customer?: Customer | null } | undefined>(customerEndpoint(id))
  return response?.customer ? normalizeCustomer(response.customer) : null
}

/** Fills in the fields that the server omits or sends as null. */
function normalizeCustomer(stored: Partial<Customer>): Customer {
  const { phones, emails, shipping_addresses, notes, identities, metadata, ...fields } = stored
  return {
    id: '',
    display_name: '',
    status: 'active',
    created_at: '',
    ...withoutNulls(fields),
    phones: normalizeRows(phones, { value: '' }),
    emails: normalizeRows(emails, { value: '' }),
    shipping_addresses: normalizeRows(shipping_addresses, { recipient_name: '', recipient_phone: '', address: '' }),
    notes: normalizeRows(notes, { id: '', body: '', created_by: '', created_by_name: '', created_at: '' }),
    identities: normalizeRows(identities, { id: '', channel_type: '', display_name: '', external_id: '' }),
    // Unchanged, even if it is null: it belongs to other systems.
    metadata,
  }
}

export function customerEndpoint(id: string): string {
  return `/v1/customers/${pathSegment(id)}`
}
