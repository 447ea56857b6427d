import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import type { Agent } from '../agent'
import { useAgentName } from './agent-name'

interface OpenAgentButtonProps {
  agent: Agent
  onOpen: () => void
  className?: string
}

/** Lies over what describes the agent, all of which opens it, and leaves those texts readable by themselves. */
export function OpenAgentButton({ agent, onOpen, className }: OpenAgentButtonProps) {
  const { t } = useTexts('agents')
  const name = useAgentName(agent)
  return (
    <button
      type="button"
      onClick={onOpen}
      aria-label={t('card.open', { name })}
      className={cn('absolute inset-0 z-1', className)}
    />
  )
}
