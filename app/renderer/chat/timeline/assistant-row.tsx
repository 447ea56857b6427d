import { Bot } from 'lucide-react'
import type { ReactNode } from 'react'

/** Actions of an agent, with its icon and aligned with its messages. */
export function AssistantRow({ children }: { children: ReactNode }) {
  return (
    <div className="flex items-start gap-3">
      <span className="flex size-7 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground max-sm:hidden">
        <Bot aria-hidden className="size-4" />
      </span>
      <div className="flex min-w-0 flex-1 flex-col gap-3">{children}</div>
    </div>
  )
}
