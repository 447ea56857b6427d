import { useTexts } from '@/foundation/texts/use-texts'
import { type Status, StatusBadge } from '@/foundation/ui/status-badge'

/** Returns a function that translates a status. Unknown statuses are shown as the server sends them. */
export function useAgentStatusLabel(): (status: string) => string {
  const { tOr } = useTexts('agents')
  return (status) => tOr(`status.${status}`, status)
}

export function AgentStatusBadge({ status }: { status: string }) {
  const label = useAgentStatusLabel()
  return (
    <StatusBadge
      status={STATUSES[status] ?? 'default'}
      label={label(status)}
      className={status === 'summoning' ? 'animate-pulse' : undefined}
    />
  )
}

const STATUSES: Record<string, Status> = {
  active: 'success',
  summoning: 'info',
  summon_failed: 'error',
}
