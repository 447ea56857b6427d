import { LoaderCircle } from 'lucide-react'
import { cn } from './cn'

/** Decoration: the text beside it, or a label on what holds it, says what is going on. */
export function Spinner({ className }: { className?: string }) {
  return <LoaderCircle aria-hidden className={cn('size-4 shrink-0 animate-spin text-muted-foreground', className)} />
}
