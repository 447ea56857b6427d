import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from './cn'

/** A line that opens and closes what lies under it; closed at first. */
export function Disclosure({
  label,
  className,
  children,
}: {
  label: ReactNode
  className?: string
  children: ReactNode
}) {
  return (
    <details className={cn('group/disclosure', className)}>
      <summary className="flex w-fit select-none list-none items-center gap-1.5 rounded-md py-1 font-medium text-sm hover:text-brand pointer-coarse:min-h-11 [&::-webkit-details-marker]:hidden">
        {label}
        <ChevronDown
          aria-hidden
          className="size-4 text-muted-foreground transition-transform group-open/disclosure:rotate-180"
        />
      </summary>
      <div className="pt-3">{children}</div>
    </details>
  )
}
