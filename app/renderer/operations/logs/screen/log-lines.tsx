import { Terminal } from 'lucide-react'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import type { BufferedEntry } from '../log-store'
import { LogLine } from './log-line'

interface LogLinesProps {
  entries: BufferedEntry[]
  /** Shown if there are no lines. */
  empty: string
  /** Whether the log is scrolled to its end. Lines arrive quickly there, so only the last ones are rendered. */
  isAtEnd: boolean
  onMove: (isAtEnd: boolean) => void
}

/** More lines than fit on the largest screen. */
const MAX_LINES_AT_END = 120

/** The lines of the log. While scrolled to the end, it follows new lines. */
export function LogLines({ entries, empty, isAtEnd, onMove }: LogLinesProps) {
  const { t } = useTexts('logs')
  const localTime = useLocalTime('system')
  const rendered = isAtEnd ? entries.slice(-MAX_LINES_AT_END) : entries
  return (
    <div
      role="log"
      // Announcing hundreds of lines would never end.
      aria-live="off"
      aria-label={t('title')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: makes it scrollable by keyboard
      tabIndex={0}
      // With `flex-col-reverse`, the browser keeps the end in view, and `scrollTop` is 0 there and negative above.
      onScroll={({ currentTarget }) => onMove(currentTarget.scrollTop > -20)}
      className={cn(
        'dark flex min-h-40 flex-1 flex-col-reverse overflow-y-auto overscroll-contain rounded-lg border border-border',
        'bg-background font-mono text-foreground text-xs leading-5',
      )}
    >
      {entries.length > 0 ? (
        <div className="mb-auto px-3 py-2">
          {rendered.map((entry) => (
            <LogLine key={entry.number} entry={entry} localTime={localTime} />
          ))}
        </div>
      ) : (
        <p className="m-auto flex flex-col items-center gap-3 p-6 text-center text-muted-foreground">
          <Terminal aria-hidden className="size-6" />
          {empty}
        </p>
      )}
    </div>
  )
}
