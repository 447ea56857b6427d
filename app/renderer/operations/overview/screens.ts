import { ROUTES } from '@/foundation/routes'
import type { PrefetchRequest, Screen } from '@/foundation/screens/screen'
import { OverviewPage } from './overview-page'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.OVERVIEW,
    page: OverviewPage,
    prefetch: ({ tenantId, canManage }) => [
      ['health'],
      ['status'],
      ['quota.usage'],
      '/v1/traces?limit=8&offset=0',
      ...(canManage ? adminRequests(tenantId) : []),
    ],
  },
]

function adminRequests(tenantId: string): PrefetchRequest[] {
  return [
    ['cron.list', { includeDisabled: true }],
    ['channels.status', { tenant_id: tenantId }],
    ['channels.list', { tenant_id: tenantId }],
    '/v1/channels/instances?limit=200&offset=0',
  ]
}
