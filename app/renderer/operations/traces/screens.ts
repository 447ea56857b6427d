import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

const page = lazyWithReload(() => import('./list/traces-page'), 'TracesPage')

export const SCREENS: Screen[] = [
  { path: ROUTES.TRACES, page, prefetch: ({ pageSize }) => [`/v1/traces?limit=${pageSize}&offset=0`] },
  { path: ROUTES.TRACE_DETAIL, page },
]
