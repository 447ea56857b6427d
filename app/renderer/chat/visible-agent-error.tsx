import { ChevronRight } from 'lucide-react'
import { useId, useState } from 'react'
import { formatAgentError } from '@/foundation/errors/format-agent-error'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'

interface VisibleAgentErrorProps {
  /** The error from the backend. Anything but a string is shown as JSON. */
  rawError: unknown
  /** The text to show. By default `rawError` is explained in plain words. */
  summary?: string
  className?: string
  summaryClassName?: string
}

/** An agent's failure in plain words. The original error can be expanded. */
export function VisibleAgentError({ rawError, summary, className, summaryClassName }: VisibleAgentErrorProps) {
  const { t } = useTexts('common')
  const [isOpen, setIsOpen] = useState(false)
  const detailId = useId()
  const raw = typeof rawError === 'string' ? rawError : (JSON.stringify(rawError ?? undefined, null, 2) ?? '')
  const text = summary?.trim() || formatAgentError(raw)
  const hasDetails = raw.trim() !== '' && raw.trim() !== text

  return (
    <div className={cn('min-w-0', className)}>
      <p className={cn('whitespace-pre-wrap break-words', summaryClassName)}>{text}</p>
      {hasDetails && (
        <>
          <button
            type="button"
            aria-expanded={isOpen}
            aria-controls={isOpen ? detailId : undefined}
            onClick={() => setIsOpen(!isOpen)}
            className="mt-1 -ml-1 flex min-h-6 items-center pointer-coarse:min-h-11 gap-1 rounded-sm px-1 font-medium text-muted-foreground text-xs hover:text-foreground"
          >
            <ChevronRight aria-hidden className={cn('size-3.5 transition-transform', isOpen && 'rotate-90')} />
            {t(isOpen ? 'hideDetails' : 'showDetails')}
          </button>
          {isOpen && (
            <div id={detailId} className="mt-1.5 rounded-md border border-border bg-surface px-3 py-2 text-foreground">
              <p className="font-medium text-muted-foreground text-xs">{t('technicalDetails')}</p>
              <pre className="mt-1 whitespace-pre-wrap break-all font-mono text-xs leading-4.5">{raw}</pre>
            </div>
          )}
        </>
      )}
    </div>
  )
}
