import { Info } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { cn } from './cn'
import { Label } from './label'
import { Tooltip, TooltipContent, TooltipTrigger } from './tooltip'

/** A form label with an explanation behind an icon, opened by pointing, by the keyboard or by touch. */
export function InfoLabel({ tip, className, ...props }: ComponentProps<'label'> & { tip: string }) {
  const [open, setOpen] = useState(false)
  return (
    <div className={cn('flex items-center gap-1', className)}>
      <Label {...props} />
      <Tooltip open={open} onOpenChange={(next) => setOpen(next)}>
        <TooltipTrigger
          type="button"
          delay={150}
          closeOnClick={false}
          // A finger neither hovers nor focuses.
          onClick={() => setOpen(true)}
          aria-label={tip}
          className="relative flex size-4 items-center justify-center rounded-full text-muted-foreground transition-colors after:absolute after:-inset-1.5 hover:text-foreground pointer-coarse:after:-inset-3.5"
        >
          <Info className="size-3.5" />
        </TooltipTrigger>
        <TooltipContent className="max-w-64">{tip}</TooltipContent>
      </Tooltip>
    </div>
  )
}
