import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.ORDERS,
    page: lazyWithReload(() => import('./list/orders-page'), 'OrdersPage'),
    prefetch: () => ['/v1/orders?limit=20&offset=0'],
  },
  { path: ROUTES.ORDER_CREATE, page: lazyWithReload(() => import('./edit/order-create-page'), 'OrderCreatePage') },
  {
    path: ROUTES.ORDER_DETAIL,
    page: lazyWithReload(() => import('./detail/order-detail-page'), 'OrderDetailPage'),
    prefetch: ({ id }) => [`/v1/orders/${id}`],
  },
  { path: ROUTES.ORDER_EDIT, page: lazyWithReload(() => import('./edit/order-edit-page'), 'OrderEditPage') },
]
