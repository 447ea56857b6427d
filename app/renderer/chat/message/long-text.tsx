import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'

/** What a tool or a model gave, however long: as it stands, in a box that scrolls. */
export function LongText({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <pre
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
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
