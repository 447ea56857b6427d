import { Suspense } from 'react'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { useAuthStore } from '@/foundation/session/auth-store'
import { OverviewView } from './overview-view'
import { useOverviewData } from './use-overview-data'

/** Who may ask for nothing more doesn't load the code for it. */
const AdminOverview = lazyWithReload(() => import('./admin-overview'), 'AdminOverview')

/** What needs attention, and how the day goes. */
export function OverviewPage() {
  const role = useAuthStore((state) => state.role)
  if (role !== 'admin' && role !== 'owner') return <MemberOverview />
  return (
    <Suspense>
      <AdminOverview />
    </Suspense>
  )
}

function MemberOverview() {
  const { refreshAll, ...data } = useOverviewData()
  return <OverviewView data={data} refreshAll={refreshAll} />
}
