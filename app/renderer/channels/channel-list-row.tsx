import {
  Bot,
  ChevronRight,
  CircleCheck,
  CirclePause,
  CircleX,
  type LucideIcon,
  QrCode,
  RefreshCw,
  Trash2,
  TriangleAlert,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { NoAgents } from '@/agents/no-agents'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { useAgents } from '@/agents/use-agents'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { ListRow } from '@/foundation/ui/row-list'
import { Select, SelectTrigger } from '@/foundation/ui/select'
import { TONE_TEXT_CLASSES, type Tone } from '@/foundation/ui/tone'
import {
  type ChannelStatusPresentation,
  canRestart,
  getChannelStatusPresentation,
  getFailureKindLabel,
  getRemediationAction,
  localizeChannelSummary,
} from './channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from './channel-instance'
import { getChannelName, getManagerName } from './channel-name'
import { ChannelPurposeBadge } from './channel-purpose-badge'
import { ChannelTypeIcon } from './channel-type-icon'
import { getChannelTypeName, REAUTH_CHANNEL_TYPES } from './channel-types'
import { useCheckedLabel } from './use-checked-label'

interface ChannelListRowProps {
  instance: ChannelInstance
  /** The result of `resolveChannelStatus`. */
  status: ChannelRuntimeStatus | null | undefined
  onClick: () => void
  onUpdateAgent: (agentId: string) => void
  /** Each of these actions is only shown if it is given and applies to the channel. */
  onAuth?: () => void
  onRestart?: () => Promise<void>
  onDelete?: () => void
}

/** A channel in a `RowList`, with its status, manager and actions. */
export function ChannelListRow({
  instance,
  status,
  onClick,
  onUpdateAgent,
  onAuth,
  onRestart,
  onDelete,
}: ChannelListRowProps) {
  const { t } = useTexts('channels')
  const presentation = getChannelStatusPresentation(status, instance.enabled, t)
  const typeName = getChannelTypeName(instance.channel_type, t)
  const canSignIn = onAuth && presentation.attention && REAUTH_CHANNEL_TYPES.has(instance.channel_type)

  return (
    <ListRow
      onOpen={onClick}
      className={cn(presentation.attention && presentation.surfaceClass)}
      icon={
        <span className="relative flex">
          <ChannelTypeIcon channelType={instance.channel_type} decorative={false} title={typeName} className="size-8" />
          {/* Some dots are translucent. This background keeps the icon from showing through. */}
          <span aria-hidden className="absolute -right-1 -bottom-1 rounded-full bg-surface p-0.5">
            <span className={cn('block size-2 rounded-full', presentation.dotClass)} />
          </span>
        </span>
      }
      title={getChannelName(instance, status)}
      details={
        <>
          <Badge variant="outline">{typeName}</Badge>
          <ChannelPurposeBadge purpose={instance.purpose} />
          <StatusLine status={status} enabled={instance.enabled} look={presentation} />
        </>
      }
      actions={
        <>
          {/* Buttons that only some rows have come first, so that the other ones are aligned across rows. */}
          <ManagerSelect agentId={instance.agent_id} onUpdateAgent={onUpdateAgent} />
          {canSignIn && (
            <Button
              type="button"
              variant="outline"
              size="sm"
              onClick={onAuth}
              className="mr-1.5 border-warning-border text-warning @xl/rows:order-first"
            >
              <QrCode />
              {getRemediationAction(status, true, t)?.label ?? t('actions.reauthQr')}
            </Button>
          )}
          <Button type="button" variant="ghost" size="sm" onClick={onClick}>
            {t('actions.details')}
            <ChevronRight />
          </Button>
          {onRestart && canRestart(status, instance.enabled) && (
            <IconButton label={t('actions.reconnect')} onClick={onRestart} className="@xl/rows:order-first">
              <RefreshCw />
            </IconButton>
          )}
          {onDelete &&
            (instance.is_default ? (
              // Keeps the other buttons aligned with those of other rows.
              <span className="size-control max-sm:hidden" />
            ) : (
              <IconButton label={t('delete.confirmLabel')} onClick={onDelete}>
                <Trash2 />
              </IconButton>
            ))}
        </>
      }
    />
  )
}

interface ManagerSelectProps {
  agentId: string
  onUpdateAgent: (agentId: string) => void
}

function ManagerSelect({ agentId, onUpdateAgent }: ManagerSelectProps) {
  const { t } = useTexts('channels')
  const agents = useAgentChoices()
  const isEmpty = useAgents().query.data?.length === 0
  const name = agentId ? getManagerName(agentId, agents) : t('list.unassigned')
  if (!agentId && isEmpty)
    return (
      <p className="mr-1 text-muted-foreground text-xs">
        <NoAgents />
      </p>
    )
  return (
    <Select value={agentId} onValueChange={onUpdateAgent} options={agents}>
      <SelectTrigger
        size="sm"
        className="mr-1 w-60 max-w-full @max-xl/rows:-ml-1 @max-xl/rows:w-screen @max-xl/rows:flex-1 @max-xl/rows:basis-40 @max-md/rows:basis-full"
        aria-label={`${t('columns.manager')}: ${name}`}
      >
        <span className="flex min-w-0 flex-1 items-center gap-2">
          <span className="shrink-0 text-muted-foreground text-xs">{t('columns.manager')}</span>
          <span className="flex min-w-0 items-center gap-1.5">
            <Bot aria-hidden className="size-4 shrink-0 text-muted-foreground" />
            <span className="truncate">{name}</span>
          </span>
        </span>
      </SelectTrigger>
    </Select>
  )
}

interface StatusLineProps {
  status: ChannelRuntimeStatus | null | undefined
  enabled: boolean
  look: ChannelStatusPresentation
}

function StatusLine({ status, enabled, look }: StatusLineProps) {
  const { t } = useTexts('channels')
  const summary = localizeChannelSummary(status?.summary, status?.state, t)
  const failures = status?.consecutive_failures ?? 0
  const failureKind = look.attention && getFailureKindLabel(status?.failure_kind, t)
  const checked = useCheckedLabel(status)
  return (
    <>
      {!enabled ? (
        <StatusText icon={CirclePause}>{look.label}</StatusText>
      ) : status?.state === 'healthy' || (status?.running && !look.attention) ? (
        <StatusText icon={CircleCheck} tone="success">
          {summary || t('summary.connected')}
        </StatusText>
      ) : (
        <StatusText {...PROBLEMS.get(status?.state)}>{summary || look.label}</StatusText>
      )}
      {failureKind && <Badge variant="destructive">{failureKind}</Badge>}
      {failures > 1 && <span className="text-danger">• {t('list.failureStreak', { count: failures })}</span>}
      {checked && <span>• {checked}</span>}
    </>
  )
}

const PROBLEMS = new Map<string | undefined, { icon: LucideIcon; tone: Tone }>([
  ['failed', { icon: CircleX, tone: 'danger' }],
  ['degraded', { icon: TriangleAlert, tone: 'warning' }],
])

function StatusText({ icon: Icon, tone, children }: { icon?: LucideIcon; tone?: Tone; children: ReactNode }) {
  return (
    <span className="flex min-w-0 items-center gap-1">
      {Icon && <Icon aria-hidden className={cn('size-3.5 shrink-0', tone && TONE_TEXT_CLASSES[tone])} />}
      <span className="truncate">{children}</span>
    </span>
  )
}
