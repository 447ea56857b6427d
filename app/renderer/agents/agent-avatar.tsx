import { Bot } from 'lucide-react'
import { cn } from '@/foundation/ui/cn'
import type { Agent } from './agent'

/** An agent's emoji, or a robot icon if it has none. */
export function AgentAvatar({ agent, className }: { agent: Pick<Agent, 'emoji'>; className?: string }) {
  return (
    <span
      aria-hidden
      className={cn(
        'flex size-10 shrink-0 items-center justify-center rounded-lg border border-border bg-muted text-xl leading-none',
        className,
      )}
    >
      {agent.emoji || <Bot className="size-1/2 text-muted-foreground" />}
    </span>
  )
}
