import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.IMPORT_EXPORT,
    page: lazyWithReload(() => import('./agents/import-export-page'), 'ImportExportPage'),
    admin: true,
  },
]
