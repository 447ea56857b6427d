import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CUSTOMER_CARE_CAMPAIGNS,
    page: lazyWithReload(() => import('./list/care-campaigns-page'), 'CareCampaignsPage'),
    prefetch: () => ['/v1/customer-care/campaigns'],
  },
  {
    path: ROUTES.CUSTOMER_CARE_CAMPAIGN_DETAIL,
    page: lazyWithReload(() => import('./editor/care-campaign-page'), 'CareCampaignPage'),
  },
]
