import { Tooltip as Headless } from '@base-ui/react/tooltip'
import type { ComponentProps, ReactNode } from 'react'
import { cn, type Styled } from './cn'
import { LAYER_MOTION } from './layer'

/**
 * For a part with many tooltips: the next one shows at once, and the first after a delay of its own, in milliseconds.
 * Tooltips work without it; the first load goes without their code, so there is none at the root.
 */
export function TooltipProvider({ delayDuration = 400, children }: { delayDuration?: number; children: ReactNode }) {
  return <Headless.Provider delay={delayDuration}>{children}</Headless.Provider>
}

export const Tooltip = Headless.Root

/** A button, or whatever `render` gives: `<TooltipTrigger render={<Button size="icon" aria-label="…" />}>`. */
export function TooltipTrigger(props: Styled<ComponentProps<typeof Headless.Trigger>>) {
  return <Headless.Trigger {...props} />
}

interface TooltipContentProps extends Styled<ComponentProps<typeof Headless.Popup>> {
  side?: 'top' | 'right' | 'bottom' | 'left'
}

/** A hint for the eye only: the trigger needs an accessible name that says the same. */
export function TooltipContent({ side = 'top', className, ...props }: TooltipContentProps) {
  return (
    <Headless.Portal>
      <Headless.Positioner side={side} sideOffset={6} className="z-50">
        <Headless.Popup
          className={cn(
            'max-w-72 origin-(--transform-origin) rounded-md bg-foreground px-2 py-1 text-background text-xs shadow-md',
            LAYER_MOTION,
            className,
          )}
          {...props}
        />
      </Headless.Positioner>
    </Headless.Portal>
  )
}
