import { type ComponentProps, type FocusEvent, type MouseEvent, useState } from 'react'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { cn } from './cn'
import { useDescribedBy, useTrackedClick } from './described-by'
import { mergeRefs, passFocusToParent } from './restore-focus'
import { Spinner } from './spinner'

const VARIANTS = {
  default: 'forced-colors:border bg-primary text-primary-foreground hover:bg-primary-hover',
  secondary: 'forced-colors:border bg-muted text-foreground hover:bg-hover',
  outline: 'border border-border-strong bg-surface text-foreground hover:bg-muted',
  ghost: 'text-ghost hover:bg-hover',
  /**
   * Only for the final confirmation of a deletion. The button that leads there is `destructive-outline`, or an icon in
   * a row.
   */
  destructive: 'forced-colors:border bg-danger-solid text-on-solid hover:bg-danger-solid/88',
  'destructive-outline': 'border border-danger-border bg-surface text-danger hover:bg-danger-muted',
  link: 'text-brand underline-offset-4 hover:underline',
}

const SIZES = {
  xs: 'h-6 gap-1 rounded-sm px-2 text-xs pointer-coarse:h-control-sm pointer-coarse:px-3 pointer-coarse:text-sm [&_svg]:size-3.5',
  sm: 'h-control-sm gap-1.5 px-2.5 text-sm pointer-coarse:px-3 pointer-coarse:text-base [&_svg]:size-3.5',
  default: 'h-control gap-2 px-3 text-sm pointer-coarse:px-3.5 pointer-coarse:text-base [&_svg]:size-4',
  lg: 'h-control-lg gap-2 px-4 text-base [&_svg]:size-4',
  icon: 'size-control [&_svg]:size-4',
  'icon-xs': 'size-6 rounded-sm pointer-coarse:size-control-sm [&_svg]:size-3.5',
}

export interface ButtonLook {
  variant?: keyof typeof VARIANTS
  size?: keyof typeof SIZES
}

interface ButtonProps extends ComponentProps<'button'>, ButtonLook {
  /** For work that the button doesn't start itself, such as a form that is being saved. */
  loading?: boolean
}

/**
 * A native button: inside a form it submits unless `type="button"` is given. If `onClick` returns a promise, as in
 * `onClick={() => remove.mutate(order.id)}`, the button shows a spinner and ignores clicks until the promise settles.
 */
export function Button({
  variant,
  size,
  loading,
  disabled,
  ref,
  className,
  onClick,
  onBlur,
  children,
  ...props
}: ButtonProps) {
  const { isWaiting, waitFor } = usePendingPromise()
  const trackClick = useTrackedClick()
  const isBusy = loading || isWaiting
  // A click may disable the button itself, such as "Next" on the last page. With `disabled` it would lose the focus,
  // so until the user leaves it, the button only looks disabled and ignores clicks.
  const [hasFocus, setHasFocus] = useState(false)
  const keepsFocus = disabled && hasFocus

  function handleClick(event: MouseEvent<HTMLButtonElement>) {
    if (isBusy || disabled || (event.detail > 1 && startedAsyncWork)) return event.preventDefault()
    const result: unknown = trackClick(() => onClick?.(event))
    startedAsyncWork = result instanceof Promise
    waitFor(result)
    setHasFocus(event.currentTarget === document.activeElement)
  }

  function handleBlur(event: FocusEvent<HTMLButtonElement>) {
    setHasFocus(false)
    onBlur?.(event)
  }

  return (
    <button
      ref={mergeRefs(passFocusToParent, ref)}
      className={cn(buttonClasses({ variant, size }), className)}
      {...props}
      aria-describedby={useDescribedBy(props)}
      aria-busy={isBusy || undefined}
      disabled={disabled && !keepsFocus}
      data-off={keepsFocus || undefined}
      // While busy, the button isn't `disabled` either, and keeps the focus.
      aria-disabled={isBusy || keepsFocus || props['aria-disabled']}
      onClick={handleClick}
      onBlur={handleBlur}
    >
      {isBusy && <DelayedSpinner />}
      {children}
    </button>
  )
}

/**
 * Whether the latest click started asynchronous work. If that work ends between the two clicks of a double click, the
 * second one must not start it again.
 */
let startedAsyncWork = false

/** Replaces the icon, but only after a moment: most work is finished before. */
function DelayedSpinner() {
  return useDeferredLoading(true) && <Spinner className="text-current [&~svg]:hidden" />
}

/**
 * Returns the classes of a button, for other elements such as links:
 * `<Link className={buttonClasses({ variant: 'outline' })}>`.
 */
export function buttonClasses({ variant = 'default', size = 'default' }: ButtonLook = {}) {
  return cn(
    'inline-flex shrink-0 select-none items-center justify-center whitespace-nowrap rounded-md font-medium transition-colors',
    'disabled:pointer-events-none disabled:opacity-50 data-off:pointer-events-none data-off:opacity-50 aria-busy:cursor-progress [&_svg]:pointer-events-none [&_svg]:shrink-0',
    VARIANTS[variant],
    SIZES[size],
  )
}
