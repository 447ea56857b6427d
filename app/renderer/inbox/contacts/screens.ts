import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CONTACTS,
    page: lazyWithReload(() => import('./contacts-page'), 'ContactsPage'),
    prefetch: ({ pageSize }) => [`/v1/contacts?limit=${pageSize}&offset=0`],
  },
]
