import { Copy, type LucideIcon, RotateCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { Spinner } from '@/foundation/ui/spinner'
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

  function act() {
    const work = onClick?.()
    if (!work) return
    setBusy(true)
    // Whoever does the work tells of its failure.
    work.catch(() => {}).finally(() => setBusy(false))
  }

  const look = {
    className: cn('text-muted-foreground', !disabledReason && className),
    disabled: busy,
    onClick: act,
    children: (
      <>
        {busy ? <Spinner /> : <Icon />}
        {!compact && label}
      </>
    ),
  }
  if (compact || disabledReason)
    return <IconButton {...look} label={label} disabledReason={disabledReason} size={compact ? 'icon' : 'sm'} />
  return <Button {...look} type="button" variant="ghost" size="sm" />
}
