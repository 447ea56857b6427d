import { Tooltip as Headless } from '@base-ui/react/tooltip'
import type { ComponentProps, ReactNode } from 'react'
import { cn, type Styled } from './cn'
import { POPUP_MOTION } from './popup-styles'

/**
 * Optional, for an area with many tooltips: after the first one, the others open immediately. `delayDuration` is the
 * delay of the first one in milliseconds. There is no provider at the root, because the first page load doesn't include
 * the code of tooltips.
 */
export function TooltipProvider({ delayDuration = 400, children }: { delayDuration?: number; children: ReactNode }) {
  return <Headless.Provider delay={delayDuration}>{children}</Headless.Provider>
}

export const Tooltip = Headless.Root

/** A button, or another element by `render`: `<TooltipTrigger render={<Button size="icon" aria-label="…" />}>`. */
export function TooltipTrigger(props: Styled<ComponentProps<typeof Headless.Trigger>>) {
  return <Headless.Trigger {...props} />
}

interface TooltipContentProps extends Styled<ComponentProps<typeof Headless.Popup>> {
  side?: 'top' | 'right' | 'bottom' | 'left'
}

/** Screen readers don't read it: the trigger needs an accessible label with the same content. */
export function TooltipContent({ side = 'top', className, ...props }: TooltipContentProps) {
  return (
    <Headless.Portal>
      <Headless.Positioner side={side} sideOffset={6} className="z-50">
        <Headless.Popup
          className={cn(
            'max-w-72 origin-(--transform-origin) rounded-md bg-foreground px-2 py-1 text-background text-xs shadow-md',
            POPUP_MOTION,
            className,
          )}
          {...props}
        />
      </Headless.Positioner>
    </Headless.Portal>
  )
}
