import { Checkbox as Headless } from '@base-ui/react/checkbox'
import { Check, Minus } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn, type Styled } from './cn'

interface CheckboxProps extends Styled<Omit<ComponentProps<typeof Headless.Root>, 'onCheckedChange'>> {
  onCheckedChange?: (checked: boolean) => void
}

/** `indeterminate` shows a dash: only some entries of the group are checked. */
export function Checkbox({ className, onCheckedChange, ...props }: CheckboxProps) {
  return (
    <Headless.Root
      nativeButton
      render={<button type="button" />}
      onCheckedChange={(checked) => onCheckedChange?.(checked)}
      className={cn(
        'relative inline-flex size-4 shrink-0 items-center justify-center rounded-sm border border-input bg-surface transition-colors',
        'after:absolute after:-inset-2 pointer-coarse:after:-inset-3.5 hover:border-muted-foreground data-disabled:cursor-not-allowed data-disabled:opacity-50',
        'data-checked:border-primary data-checked:bg-primary data-checked:text-primary-foreground',
        'data-indeterminate:border-primary data-indeterminate:bg-primary data-indeterminate:text-primary-foreground',
        className,
      )}
      {...props}
    >
      <Headless.Indicator>
        {props.indeterminate ? (
          <Minus className="size-3" strokeWidth={3} />
        ) : (
          <Check className="size-3" strokeWidth={3} />
        )}
      </Headless.Indicator>
    </Headless.Root>
  )
}
