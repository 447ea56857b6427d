import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

const load = () => import('./list/channels-page')
const page = lazyWithReload(load, 'ChannelsRoutePage')

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CHANNELS,
    page,
    admin: true,
    prefetch: ({ tenantId }) => [
      ['channels.status', { tenant_id: tenantId }],
      ['channels.list', { tenant_id: tenantId }],
      '/v1/channels/instances?limit=200&offset=0',
    ],
  },
  { path: ROUTES.CHANNEL_DETAIL, page, admin: true },
  {
    path: [ROUTES.CUSTOMER_CONNECTIONS, ROUTES.CUSTOMER_CONNECTION_DETAIL],
    page: lazyWithReload(load, 'CustomerConnectionsPage'),
    admin: true,
  },
  {
    path: ROUTES.ZALO_ACCOUNTS,
    page: lazyWithReload(() => import('./zalo-accounts/zalo-accounts-page'), 'ZaloAccountsPage'),
    admin: true,
  },
  {
    path: ROUTES.INTEGRATIONS,
    page: lazyWithReload(() => import('./integrations/integrations-page'), 'IntegrationsPage'),
  },
]
