import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { Button, type ButtonLook, buttonClasses } from './button'
import { cn } from './cn'
import { useDescribedBy } from './described-by'
import { Tooltip, TooltipContent, TooltipTrigger } from './tooltip'

interface IconLinkProps extends ComponentProps<typeof Link>, ButtonLook {
  label: string
}

/** Like `IconButton`, but a link to another page. */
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
  /** The accessible label, also shown in the tooltip. */
  label: string
  /** Disables the button, and is shown in the tooltip instead of the label. */
  disabledReason?: string
  /** The keyboard shortcut, which the tooltip shows after the label. */
  keys?: string
  tipSide?: ComponentProps<typeof TooltipContent>['side']
}

/** A button with only an icon. A tooltip shows its label. */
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
            // Not `disabled`: the tooltip with the reason wouldn't open.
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
