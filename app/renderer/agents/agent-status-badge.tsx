import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'

/** A status as text; one that this dashboard doesn't know is shown as it is. */
export function useAgentStatusLabel(): (status: string) => string {
  const { tOr } = useTexts('agents')
  return (status) => tOr(`status.${status}`, status)
}

export function AgentStatusBadge({ status, className }: { status: string; className?: string }) {
  const label = useAgentStatusLabel()
  return (
    <Badge
      variant={VARIANTS[status] ?? 'secondary'}
      className={cn(status === 'summoning' && 'animate-pulse', className)}
    >
      {label(status)}
    </Badge>
  )
}

const VARIANTS: Record<string, BadgeVariant> = {
  active: 'success',
  summoning: 'outline',
  summon_failed: 'destructive',
}
