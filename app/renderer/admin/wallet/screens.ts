import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.WALLET,
    page: lazyWithReload(() => import('./screen/wallet-page'), 'WalletPage'),
    prefetch: ({ tenantId }) => [
      ['workspace.wallet.get', { tenant_id: tenantId }],
      ['workspace.ai.catalog', { tenant_id: tenantId }],
    ],
  },
]
