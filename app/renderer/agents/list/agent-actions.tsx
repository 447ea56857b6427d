import { Copy, type LucideIcon, RotateCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Spinner } from '@/foundation/ui/spinner'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/foundation/ui/tooltip'
import type { Agent } from '../agent'

export interface AgentActions {
  onOpen: () => void
  onResummon: () => Promise<void>
  onDuplicate: () => Promise<void>
  /** Absent where the agent can't be deleted; `deleteDisabledReason` then says why. */
  onDelete?: () => void
  deleteDisabledReason?: string
}

interface AgentActionButtonsProps extends Omit<AgentActions, 'onOpen'> {
  agent: Agent
  /** Icons alone, with their names as tooltips. */
  compact?: boolean
}

export function AgentActionButtons({ agent, compact, ...actions }: AgentActionButtonsProps) {
  const { t } = useTexts('agents', 'common')
  return (
    <>
      {agent.status === 'summon_failed' && (
        <ActionButton icon={RotateCw} label={t('card.reimport')} compact={compact} onClick={actions.onResummon} />
      )}
      <ActionButton icon={Copy} label={t('card.duplicate')} compact={compact} onClick={actions.onDuplicate} />
      <ActionButton
        icon={Trash2}
        label={t('common:delete')}
        compact={compact}
        onClick={actions.onDelete}
        disabledReason={actions.deleteDisabledReason}
        className="hover:text-danger"
      />
    </>
  )
}

interface ActionButtonProps {
  icon: LucideIcon
  label: string
  compact?: boolean
  /** While what it promises is under way, the button shows so and can't be pressed again. */
  onClick?: () => Promise<void> | void
  disabledReason?: string
  className?: string
}

function ActionButton({ icon: Icon, label, compact, onClick, disabledReason, className }: ActionButtonProps) {
  const [busy, setBusy] = useState(false)
  const tip = disabledReason ?? (compact ? label : undefined)

  function act() {
    const work = onClick?.()
    if (!work) return
    setBusy(true)
    work.finally(() => setBusy(false))
  }

  const button = (
    <Button
      type="button"
      variant="ghost"
      size={compact ? 'icon' : 'sm'}
      // A disabled button would show no tooltip, and nobody would learn why.
      aria-disabled={disabledReason ? true : undefined}
      aria-label={disabledReason ? `${label}: ${disabledReason}` : label}
      className={cn(
        'text-muted-foreground',
        disabledReason ? 'cursor-not-allowed! opacity-50 hover:bg-transparent' : className,
      )}
      disabled={busy}
      onClick={disabledReason ? undefined : act}
    >
      {busy ? <Spinner /> : <Icon />}
      {!compact && label}
    </Button>
  )
  if (!tip) return button
  return (
    <Tooltip>
      <TooltipTrigger render={button} />
      <TooltipContent>{tip}</TooltipContent>
    </Tooltip>
  )
}
