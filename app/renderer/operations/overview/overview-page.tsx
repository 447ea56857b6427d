import { useRights } from '@/foundation/session/use-rights'
import { AdminOverview } from './admin-overview'
import { OverviewView } from './overview-view'
import { useOverviewData } from './use-overview-data'

export function OverviewPage() {
  const { canManage } = useRights()
  return canManage ? <AdminOverview /> : <MemberOverview />
}

function MemberOverview() {
  const { refreshAll, ...data } = useOverviewData()
  return <OverviewView data={data} refreshAll={refreshAll} />
}
