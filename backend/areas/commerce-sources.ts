import { randomUUID } from 'node:crypto'
import type { CommerceSource } from '@/commerce/products/use-commerce-sources'
import { allow, defineArea, notFound } from '../area'
import { catalogError } from './products'

const healthy = { sync_lag_seconds: 4, stale_variants: 0, open_conflicts: 0, failed_events: 0 }

/** External shops that push prices and stock into the catalogue. */
export const commerceSources = defineArea<CommerceSource[]>({
  name: 'commerce-sources',
  seed: ({ slug }) =>
    slug === 'lotus-coffee'
      ? [
          {
            source_id: 'source-till',
            account_ref: 'lotus-tills',
            provider: 'generic_webhook',
            status: 'active',
            ...healthy,
            sync_lag_seconds: 42,
            stale_variants: 1,
          },
          {
            source_id: 'source-market',
            account_ref: 'lotus-marketplace',
            provider: 'generic_webhook',
            status: 'paused',
            ...healthy,
            sync_lag_seconds: 86_400,
          },
        ]
      : [],
  routes: {
    'GET /v1/product-catalog/operations': ({ state }) => ({ sources: state, analytics: {} }),
    'POST /v1/product-catalog/sources': allow('admin', ({ state, params }) => {
      // The webhook's secret isn't stored: no shop sends anything to this backend.
      const { account_ref, provider } = params
      if (state.some((source) => source.account_ref === account_ref)) throw catalogError('lifecycle_conflict')
      state.push({ source_id: randomUUID(), account_ref, provider, status: 'active', ...healthy })
    }),
    'POST /v1/product-catalog/sources/:id/status': allow('admin', ({ state, path, params }) => {
      const source = state.find(({ source_id }) => source_id === path.id)
      if (!source) throw notFound('Source')
      source.status = params.status
    }),
  },
})
