import { LoaderCircle } from 'lucide-react'
import { cn } from './cn'

/** Hidden from screen readers: a text next to it, or the label of its container, has to say what is loading. */
export function Spinner({ className }: { className?: string }) {
  return <LoaderCircle aria-hidden className={cn('size-4 shrink-0 animate-spin text-muted-foreground', className)} />
}
