import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

const load = () => import('./screen/customer-inbox-page')

export const SCREENS: Screen[] = [
  {
    path: [ROUTES.CUSTOMER_INBOX, ROUTES.CUSTOMER_INBOX_DETAIL],
    page: lazyWithReload(load, 'CustomerInboxPage'),
    fullHeight: true,
    prefetch: () => ['/v1/customer-inbox/conversations?limit=30&offset=0', '/v1/channels/instances?limit=200&offset=0'],
  },
  {
    path: [ROUTES.CUSTOMER_GROUP_INBOX, ROUTES.CUSTOMER_GROUP_INBOX_DETAIL],
    page: lazyWithReload(load, 'CustomerGroupInboxPage'),
    fullHeight: true,
  },
]
