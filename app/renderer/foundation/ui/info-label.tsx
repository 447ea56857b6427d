import { Info } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn } from './cn'
import { Label } from './label'
import { Popover, PopoverContent, PopoverTrigger } from './popover'

/** A form label with an explanation behind an icon, opened by pointing, by the keyboard or by touch. */
export function InfoLabel({ tip, className, ...props }: ComponentProps<'label'> & { tip: string }) {
  return (
    <div className={cn('flex items-center gap-1', className)}>
      <Label {...props} />
      <Popover>
        <PopoverTrigger
          openOnHover
          delay={150}
          aria-label={tip}
          className="relative flex size-4 items-center justify-center rounded-full text-muted-foreground transition-colors after:absolute after:-inset-1.5 hover:text-foreground"
        >
          <Info className="size-3.5" />
        </PopoverTrigger>
        <PopoverContent
          side="top"
          align="center"
          initialFocus={false}
          className="w-auto max-w-64 border-transparent bg-foreground px-2 py-1 text-background text-xs"
        >
          {tip}
        </PopoverContent>
      </Popover>
    </div>
  )
}
