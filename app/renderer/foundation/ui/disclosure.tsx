import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from './cn'

interface DisclosureProps {
  label: ReactNode
  defaultOpen?: boolean
  className?: string
  children: ReactNode
}

/** A label that expands and collapses its content. Collapsed by default. */
export function Disclosure({ label, defaultOpen, className, children }: DisclosureProps) {
  return (
    <details open={defaultOpen} className={cn('group/disclosure', className)}>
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
