import { ArrowLeft, Copy, Eye, Heart, Settings, Star, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { Spinner } from '@/foundation/ui/spinner'
import { TONE_DOT_CLASSES } from '@/foundation/ui/tone'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/foundation/ui/tooltip'
import { type Agent, agentPurpose, getAgentDisplayName, shortAgentKey } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { useCountdown } from '../heartbeat/use-countdown'
import type { HeartbeatState } from '../heartbeat/use-heartbeat'
import { AgentPurposeBadge } from './agent-purpose-badge'
import { CapabilityOverviewDialog } from './capabilities/capability-overview-dialog'

interface AgentDetailHeaderProps {
  agent: Agent
  heartbeat: HeartbeatState
  duplicating: boolean
  onBack: () => void
  onSystemPrompt: () => void
  onHeartbeat: () => void
  onAdvanced: () => void
  onDuplicate: () => void
  onDelete: () => void
}

/** Who the agent is and what can be done with it; in sight however far its settings are scrolled. */
export function AgentDetailHeader({ agent, heartbeat, duplicating, ...on }: AgentDetailHeaderProps) {
  const { t } = useTexts('agents', 'common')
  const purpose = agentPurpose(agent)
  const name = getAgentDisplayName(agent, t('card.unnamedAgent'))
  return (
    // In a narrow window only the agent stays in sight: the buttons would take the room of what is being written.
    <header className={cn(BAR, 'max-lg:contents lg:sticky')}>
      <div className={cn(BAR, 'min-w-0 flex-1 max-lg:sticky lg:contents')}>
        <IconButton label={t('common:back')} className="-mr-1.5 -ml-1" onClick={on.onBack}>
          <ArrowLeft />
        </IconButton>
        <AgentAvatar agent={agent} />
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-2">
            <h1 title={name} className="truncate font-semibold text-lg leading-6">
              {name}
            </h1>
            {agent.is_default && (
              <Star
                role="img"
                aria-label={t('card.defaultAgent')}
                className="size-4 shrink-0 fill-warning text-warning"
              />
            )}
            <StatusDot status={agent.status} />
            <CapabilitiesBadge />
          </div>
          <div className="flex items-center gap-1.5 text-muted-foreground text-xs">
            <span className="truncate font-mono">{shortAgentKey(agent.agent_key)}</span>
            {purpose && (
              <>
                <span aria-hidden>·</span>
                <AgentPurposeBadge purpose={purpose} />
              </>
            )}
          </div>
        </div>
      </div>
      <div className="flex items-center gap-1 max-sm:justify-between max-lg:-mt-3">
        <HeaderButton icon={<Eye />} label={t('detail.guidance')} isLabelShown onClick={on.onSystemPrompt} />
        <HeartbeatButton heartbeat={heartbeat} onClick={on.onHeartbeat} />
        <HeaderButton icon={<Settings />} label={t('detail.advanced')} onClick={on.onAdvanced} />
        <HeaderButton
          icon={duplicating ? <Spinner /> : <Copy />}
          label={t('card.duplicate')}
          disabled={duplicating}
          onClick={on.onDuplicate}
        />
        <HeaderButton
          icon={<Trash2 />}
          label={t('detail.delete')}
          className="hover:text-danger"
          onClick={on.onDelete}
        />
      </div>
    </header>
  )
}

const BAR = 'top-0 z-20 flex items-center gap-3 rounded-lg border border-border bg-surface px-3 py-2.5 shadow-sm'

function StatusDot({ status }: { status: string }) {
  const { t } = useTexts('agents')
  const label = status === 'summon_failed' ? t('detail.importFailed') : status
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

/** A component of its own: while a next run is due, it draws itself anew every second. */
function HeartbeatButton({ heartbeat, onClick }: Pick<AgentDetailHeaderProps, 'heartbeat'> & { onClick: () => void }) {
  const { t } = useTexts('agents')
  const { config } = heartbeat
  const label = useHeartbeatLabel(heartbeat)
  return (
    <HeaderButton
      icon={
        <Heart className={cn(config?.enabled ? 'animate-pulse fill-danger text-danger' : config && 'text-danger')} />
      }
      label={label}
      name={`${t('heartbeat.title')}: ${label}`}
      isLabelShown
      className="tabular-nums"
      onClick={onClick}
    />
  )
}

function useHeartbeatLabel({ config, query }: HeartbeatState): string {
  const { t } = useTexts('agents')
  const time = useCountdown(config?.enabled ? config.nextRunAt : undefined)
  if (query.isLoadingError) return t('detail.heartbeatUnknown')
  if (!config) return t('detail.heartbeatNotSet')
  if (!config.enabled) return t('detail.heartbeatOff')
  return time ? t('detail.heartbeatNext', { time }) : t('detail.heartbeatOn')
}

interface HeaderButtonProps {
  icon: ReactNode
  label: string
  /** What it is called where its label alone says too little. */
  name?: string
  /** Beside the icon, where there is room. */
  isLabelShown?: boolean
  disabled?: boolean
  className?: string
  onClick: () => void
}

function HeaderButton({ icon, label, name = label, isLabelShown, className, ...props }: HeaderButtonProps) {
  return (
    <IconButton
      label={name}
      tipSide="bottom"
      size={isLabelShown ? 'default' : 'icon'}
      className={cn(
        'text-muted-foreground',
        isLabelShown && 'max-sm:w-control max-sm:px-0 lg:max-xl:w-control lg:max-xl:px-0',
        className,
      )}
      {...props}
    >
      {icon}
      {isLabelShown && <span className="max-sm:hidden lg:max-xl:hidden">{label}</span>}
    </IconButton>
  )
}
