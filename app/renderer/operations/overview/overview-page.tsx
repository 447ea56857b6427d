import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { useRights } from '@/foundation/session/use-rights'
import { OverviewView } from './overview-view'
import { useOverviewData } from './use-overview-data'

/** Who may ask for nothing more doesn't load the code for it. */
const AdminOverview = lazyWithReload(() => import('./admin-overview'), 'AdminOverview')

/** What needs attention, and how the day goes. */
export function OverviewPage() {
  const { canManage } = useRights()
  return canManage ? <AdminOverview /> : <MemberOverview />
}

function MemberOverview() {
  const { refreshAll, ...data } = useOverviewData()
  return <OverviewView data={data} refreshAll={refreshAll} />
}
