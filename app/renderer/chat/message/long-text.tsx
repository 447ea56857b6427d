import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'

/** Preformatted output of a tool or model, in a box that scrolls if it is long. */
export function LongText({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <pre
      // biome-ignore lint/a11y/noNoninteractiveTabindex: makes it scrollable by keyboard
      tabIndex={0}
      className={cn(
        'max-h-64 overflow-auto whitespace-pre-wrap break-words rounded-md bg-muted px-3 py-2 text-xs leading-4.5',
        className,
      )}
    >
      {children}
    </pre>
  )
}
