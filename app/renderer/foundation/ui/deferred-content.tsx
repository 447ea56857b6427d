import { type ReactNode, useDeferredValue } from 'react'
import { cn } from './cn'
import { FormSkeleton } from './skeleton'

interface DeferredContentProps {
  /** The height of the content as a class (`h-80`), so that the dialog around it keeps its size while loading. */
  height?: string
  children: ReactNode
}

/**
 * Defers content that takes long to render, so that the click that opens it is handled first. If it takes longer than a
 * moment, a skeleton is shown.
 */
export function DeferredContent({ height, children }: DeferredContentProps) {
  if (useDeferredValue(true, false)) return children
  return (
    <div className={cn('appear-late overflow-hidden', height)}>
      <FormSkeleton />
    </div>
  )
}
