import { Switch as Headless } from '@base-ui/react/switch'
import { type ComponentProps, useState } from 'react'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { cn, type Styled } from './cn'
import { useDescribedBy, useTrackedClick } from './described-by'

interface SwitchProps extends Styled<Omit<ComponentProps<typeof Headless.Root>, 'onCheckedChange'>> {
  onCheckedChange?: (checked: boolean) => unknown
  size?: 'default' | 'sm'
  /** For work that the switch doesn't start itself, as for a `Button`. */
  loading?: boolean
}

/**
 * A switch. If `onCheckedChange` returns a promise, as in
 * `onCheckedChange={(enabled) => toggle.mutate({ id, enabled })}`, the new state is shown immediately, and the switch
 * is locked until the promise settles. If saving fails, the previous state is shown again.
 */
export function Switch({ size = 'default', checked, loading, className, onCheckedChange, ...props }: SwitchProps) {
  const { isWaiting, waitFor } = usePendingPromise()
  const trackClick = useTrackedClick()
  const [chosen, setChosen] = useState(false)
  const isBusy = loading || isWaiting
  return (
    <Headless.Root
      nativeButton
      render={<button type="button" />}
      checked={isWaiting ? chosen : checked}
      readOnly={isBusy}
      aria-busy={isBusy || undefined}
      onCheckedChange={(next) => {
        setChosen(next)
        waitFor(trackClick(() => onCheckedChange?.(next)))
      }}
      className={cn(
        'relative inline-flex shrink-0 items-center rounded-full bg-input p-0.5 transition-colors',
        'after:absolute after:-inset-2 pointer-coarse:after:-inset-3.5 data-checked:bg-primary data-disabled:cursor-not-allowed data-disabled:opacity-50 aria-busy:cursor-progress',
        'forced-colors:border forced-colors:p-px forced-colors:data-checked:bg-[Highlight]',
        size === 'sm' ? 'h-4 w-7' : 'h-5 w-9',
        className,
      )}
      {...props}
      aria-describedby={useDescribedBy(props)}
    >
      <Headless.Thumb
        className={cn(
          'block aspect-square h-full rounded-full bg-white shadow-sm transition-transform forced-colors:data-unchecked:bg-[CanvasText] dark:data-checked:bg-primary-foreground in-aria-busy:animate-pulse in-aria-busy:delay-200',
          size === 'sm' ? 'data-checked:translate-x-3' : 'data-checked:translate-x-4',
        )}
      />
    </Headless.Root>
  )
}
