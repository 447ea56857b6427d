import { useLocation, useNavigationType, useParams } from 'react-router'
import type { Session } from '@/chat/session'
import { DataState } from '@/foundation/ui/data-state'
import { DetailSkeleton } from '@/foundation/ui/detail-skeleton'
import { useSession } from '../use-sessions'
import { SessionDetail } from './session-detail'

export function SessionDetailPage() {
  const { key = '' } = useParams()
  const clicked = (useLocation().state as { session?: Session } | null)?.session
  // The browser restores `location.state` after a reload, so the clicked session may be outdated.
  const isOld = useNavigationType() === 'POP'
  const query = useSession(key, clicked?.key === key ? clicked : undefined, isOld)
  return query.data ? (
    <SessionDetail key={key} session={query.data} />
  ) : (
    <div className="p-4 sm:p-6">
      <DataState query={query} skeleton={<DetailSkeleton tabs={0} />}>
        {() => null}
      </DataState>
    </div>
  )
}
