import { Copy, Eye, Heart, Settings, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { type Agent, agentPurpose, getAgentDisplayName, shortAgentKey } from '@/agents/agent'
import { AgentAvatar } from '@/agents/agent-avatar'
import { useAgentStatusLabel } from '@/agents/agent-status-badge'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { TONE_DOT_CLASSES } from '@/foundation/ui/tone'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/foundation/ui/tooltip'
import { CapabilityOverviewDialog } from '../capabilities/capability-overview-dialog'
import { useCountdown } from '../heartbeat/use-countdown'
import type { HeartbeatState } from '../heartbeat/use-heartbeat'
import { AgentPurposeBadge } from '../settings/agent-purpose-badge'

interface AgentDetailHeaderProps {
  agent: Agent
  heartbeat: HeartbeatState
  duplicating: boolean
  onSystemPrompt: () => void
  onHeartbeat: () => void
  onAdvanced: () => void
  onDuplicate: () => void
  onDelete: () => void
}

/** The agent's name, status and actions. Stays visible while the settings are scrolled. */
export function AgentDetailHeader({ agent, heartbeat, duplicating, ...on }: AgentDetailHeaderProps) {
  const { t } = useTexts('agents')
  const purpose = agentPurpose(agent)
  const name = getAgentDisplayName(agent, t('card.unnamedAgent'))
  return (
    <RecordHeader
      pinned
      backTo={ROUTES.AGENTS}
      name={name}
      icon={<AgentAvatar agent={agent} />}
      status={
        <>
          {agent.is_default && (
            <Star
              role="img"
              aria-label={t('card.defaultAgent')}
              className="size-4 shrink-0 fill-warning text-warning"
            />
          )}
          <StatusDot status={agent.status} />
          <CapabilitiesBadge />
        </>
      }
      details={
        <>
          <span className="truncate font-mono text-xs">{shortAgentKey(agent.agent_key)}</span>
          {purpose && <AgentPurposeBadge purpose={purpose} />}
        </>
      }
      actions={
        <>
          <RecordAction icon={<Eye />} variant="ghost" label={t('detail.guidance')} onClick={on.onSystemPrompt} />
          <HeartbeatButton heartbeat={heartbeat} onClick={on.onHeartbeat} />
          <RecordAction
            variant="ghost"
            icon={<Settings />}
            label={t('detail.advanced')}
            text={null}
            onClick={on.onAdvanced}
          />
          <RecordAction
            variant="ghost"
            icon={<Copy />}
            label={t('card.duplicate')}
            text={null}
            loading={duplicating}
            onClick={on.onDuplicate}
          />
          <RecordAction
            variant="destructive-outline"
            icon={<Trash2 />}
            label={t('detail.delete')}
            text={null}
            onClick={on.onDelete}
          />
        </>
      }
    />
  )
}

function StatusDot({ status }: { status: string }) {
  const { t } = useTexts('agents')
  const labelOf = useAgentStatusLabel()
  const label = status === 'summon_failed' ? t('detail.importFailed') : labelOf(status)
  return (
    <Tooltip>
      <TooltipTrigger
        render={<span role="img" />}
        aria-label={label}
        className={cn(
          'size-2 shrink-0 rounded-full',
          TONE_DOT_CLASSES[status === 'active' ? 'success' : status === 'summon_failed' ? 'danger' : 'neutral'],
        )}
      />
      <TooltipContent>{label}</TooltipContent>
    </Tooltip>
  )
}

function CapabilitiesBadge() {
  const { t } = useTexts('v3-capabilities')
  const [open, setOpen] = useState(false)
  return (
    <>
      <button
        type="button"
        title={t('title')}
        onClick={() => setOpen(true)}
        className="relative h-5 shrink-0 rounded-sm border border-brand-border bg-brand-muted px-1.5 font-medium text-brand text-xs transition-colors after:absolute after:-inset-2 hover:border-brand"
      >
        V3
      </button>
      <CapabilityOverviewDialog open={open} onOpenChange={setOpen} />
    </>
  )
}

/** A component of its own, because the countdown renders every second. */
function HeartbeatButton({ heartbeat, onClick }: Pick<AgentDetailHeaderProps, 'heartbeat'> & { onClick: () => void }) {
  const { t } = useTexts('agents')
  const { config } = heartbeat
  const label = useHeartbeatLabel(heartbeat)
  return (
    <RecordAction
      icon={
        <Heart className={cn(config?.enabled ? 'animate-pulse fill-danger text-danger' : config && 'text-danger')} />
      }
      variant="ghost"
      label={`${t('heartbeat.title')}: ${label}`}
      text={label}
      className="tabular-nums"
      onClick={onClick}
    />
  )
}

function useHeartbeatLabel({ config, query }: HeartbeatState): string {
  const { t } = useTexts('agents')
  const time = useCountdown(config?.enabled ? config.nextRunAt : undefined)
  if (query.isPending) return '…'
  if (query.isLoadingError) return t('detail.heartbeatUnknown')
  if (!config) return t('detail.heartbeatNotSet')
  if (!config.enabled) return t('detail.heartbeatOff')
  return time ? t('detail.heartbeatNext', { time }) : t('detail.heartbeatOn')
}
