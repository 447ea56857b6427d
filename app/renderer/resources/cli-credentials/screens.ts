import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CLI_CREDENTIALS,
    page: lazyWithReload(() => import('./page/cli-credentials-page'), 'CliCredentialsPage'),
    admin: true,
    prefetch: () => ['/v1/cli-credentials'],
  },
]
