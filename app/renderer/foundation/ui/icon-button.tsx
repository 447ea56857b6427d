import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { Button, type ButtonLook, buttonClasses } from './button'
import { cn } from './cn'
import { useDescribedBy } from './described-by'
import { Tooltip, TooltipContent, TooltipTrigger } from './tooltip'

interface IconLinkProps extends ComponentProps<typeof Link>, ButtonLook {
  label: string
}

/** The same for what leads to another page. */
export function IconLink({ label, variant = 'ghost', size = 'icon', className, ...props }: IconLinkProps) {
  return (
    <Tooltip>
      <TooltipTrigger
        render={
          <Link
            aria-label={label}
            className={cn(buttonClasses({ variant, size }), className)}
            {...props}
            aria-describedby={useDescribedBy({ ...props, 'aria-label': label })}
          />
        }
      />
      <TooltipContent>{label}</TooltipContent>
    </Tooltip>
  )
}

interface IconButtonProps extends ComponentProps<typeof Button> {
  /** What it does, for its tooltip and for screen readers. */
  label: string
  /** Why it can't be pressed now, which the tooltip then says instead. */
  disabledReason?: string
  /** The keys that do the same, which the tooltip adds to the label. */
  keys?: string
  tipSide?: ComponentProps<typeof TooltipContent>['side']
  /** As for a `Button`. */
  waits?: boolean
}

/** A button that shows an icon and tells its name by a tooltip. */
export function IconButton({ label, disabledReason, keys, tipSide, className, onClick, ...props }: IconButtonProps) {
  return (
    <Tooltip>
      <TooltipTrigger
        render={
          <Button
            type="button"
            variant="ghost"
            size="icon"
            aria-label={disabledReason ? `${label}: ${disabledReason}` : label}
            // A disabled button would show no tooltip, and nobody would learn why.
            aria-disabled={disabledReason ? true : undefined}
            onClick={disabledReason ? undefined : onClick}
            className={cn(className, disabledReason && 'cursor-not-allowed! opacity-50 hover:bg-transparent')}
            {...props}
          />
        }
      />
      <TooltipContent side={tipSide}>{disabledReason ?? (keys ? `${label} (${keys})` : label)}</TooltipContent>
    </Tooltip>
  )
}
