import { ShieldCheck } from 'lucide-react'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useHeartbeatTargets } from '../heartbeat/use-heartbeat'
import { PermissionForm } from './permission-form'
import { PermissionList } from './permission-list'
import { useAgentPermissions } from './use-agent-permissions'

/** The users who may change the agent through chat, in addition to its owner. */
export function AgentPermissionsTab({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const { query, grant, revoke } = useAgentPermissions(agentId)
  const targets = useHeartbeatTargets(agentId)
  const { resolve } = useContactResolver((query.data ?? []).map(({ userId }) => userId))

  return (
    <div className="flex flex-col gap-4">
      <div className="flex items-start justify-between gap-4">
        <div>
          <h2 className="font-semibold text-base">{t('permissions.title')}</h2>
          <p className="text-muted-foreground text-sm">{t('permissions.description')}</p>
        </div>
        <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} />
      </div>
      <PermissionForm targets={targets} onGrant={grant.mutateAsync} />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={3} />}
        isEmpty={(rules) => rules.length === 0}
        empty={<EmptyState icon={ShieldCheck} title={t('permissions.empty')} />}
      >
        {(rules) => <PermissionList rules={rules} targets={targets} resolve={resolve} onRevoke={revoke.mutate} />}
      </DataState>
    </div>
  )
}
