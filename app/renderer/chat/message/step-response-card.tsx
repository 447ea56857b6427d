import { ChevronDown, Zap } from 'lucide-react'
import { useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { StatusBadge } from '@/foundation/ui/status-badge'

interface StepResponseCardProps {
  label: string
  summary?: string
  content: string
  /** Without a border of its own, for rows inside a card. */
  compact?: boolean
  status?: 'completed' | 'running'
}

/** What the model said during one step of an execution task. */
export function StepResponseCard({ label, summary, content, compact, status = 'completed' }: StepResponseCardProps) {
  const { t } = useTexts('common')
  const [isOpen, setIsOpen] = useState(false)
  const bodyId = useId()
  const isRunning = status === 'running'
  const hasContent = content.trim() !== ''
  return (
    <div className={cn(!compact && 'rounded-lg border border-border bg-surface shadow-sm')}>
      <button
        type="button"
        disabled={!hasContent}
        aria-expanded={hasContent ? isOpen : undefined}
        aria-controls={isOpen ? bodyId : undefined}
        onClick={() => setIsOpen(!isOpen)}
        className="flex min-h-11 w-full items-center gap-2.5 rounded-lg px-3 py-2 text-left enabled:hover:bg-muted/60"
      >
        <span className="flex size-7 shrink-0 items-center justify-center rounded-md bg-brand-muted text-brand">
          <Zap aria-hidden className={cn('size-3.5', isRunning && 'animate-pulse')} />
        </span>
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium text-sm">{label}</span>
          {summary && <span className="block truncate text-muted-foreground text-xs">{summary}</span>}
        </span>
        <StatusBadge status={isRunning ? 'info' : 'success'} label={t(isRunning ? 'toolRunning' : 'toolDone')} />
        {hasContent && (
          <ChevronDown
            aria-hidden
            className={cn('size-4 shrink-0 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
          />
        )}
      </button>
      {isOpen && hasContent && (
        <pre
          id={bodyId}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
          tabIndex={0}
          className="mx-3 mb-3 max-h-72 overflow-auto whitespace-pre-wrap break-words rounded-md bg-muted px-3 py-2 text-sm leading-5 sm:ml-12.5"
        >
          {content}
        </pre>
      )}
    </div>
  )
}
