import { useQuery } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { catalogKeys } from './catalog-keys'
import { useCatalogMutation } from './use-catalog-mutation'

/**
 * A shop or marketplace account that sends prices and stock to the catalogue, with the state of its synchronization.
 */
export interface CommerceSource {
  source_id: string
  /** The id of the shop or account, as entered by the user. */
  account_ref: string
  provider: string
  status: SourceStatus
  /** The delay of its data, in seconds. */
  sync_lag_seconds: number
  stale_variants: number
  open_conflicts: number
  failed_events: number
}

type SourceStatus = 'active' | 'paused' | 'unhealthy' | 'disconnected'

interface CommerceSourceInput {
  provider: 'generic_webhook'
  account_ref: string
  sync_mode: 'webhook'
  /** The server stores it encrypted and never returns it. */
  webhook_secret: string
  price_authority: boolean
  inventory_authority: boolean
  /** The number of seconds after which received data counts as outdated. */
  freshness_seconds: number
}

export const hasSyncIssues = (source: CommerceSource) =>
  source.stale_variants > 0 || source.open_conflicts > 0 || source.failed_events > 0

const CATALOG = '/v1/product-catalog'

const NO_DATA: Omit<CommerceSource, 'source_id'> = {
  account_ref: '',
  provider: '',
  status: 'disconnected',
  sync_lag_seconds: 0,
  stale_variants: 0,
  open_conflicts: 0,
  failed_events: 0,
}

/** Refetched every 15 seconds. */
export function useCommerceSources() {
  const http = useHttp()
  return useQuery({
    queryKey: catalogKeys.operations,
    queryFn: async () =>
      normalizeRows((await http.get<{ sources?: CommerceSource[] | null }>(`${CATALOG}/operations`))?.sources, NO_DATA),
    refetchInterval: 15_000,
  })
}

export function useCreateCommerceSource() {
  return useCatalogMutation({
    creates: true,
    mutationFn: (source: CommerceSourceInput, { http }) => http.post(`${CATALOG}/sources`, source),
    invalidates: [catalogKeys.operations],
    successToast: 'sourceCreated',
    errorToast: 'sourceFailed',
  })
}

export function useSetSourceStatus() {
  return useCatalogMutation({
    mutationFn: ({ sourceId, status }: { sourceId: string; status: 'active' | 'paused' }, { http }) =>
      http.post(`${CATALOG}/sources/${pathSegment(sourceId)}/status`, { status }),
    writes: ({ sourceId }) => ['commerce-source', sourceId],
    invalidates: [catalogKeys.operations],
    errorToast: 'sourceFailed',
  })
}
