import { Radio } from '@base-ui/react/radio'
import { RadioGroup as Headless } from '@base-ui/react/radio-group'
import type { ComponentProps } from 'react'
import { cn, type Styled } from './cn'

interface RadioGroupProps<Value extends string>
  extends Styled<Omit<ComponentProps<typeof Headless>, 'value' | 'defaultValue' | 'onValueChange'>> {
  value?: Value
  onValueChange?: (value: Value) => void
}

export function RadioGroup<Value extends string>({ className, onValueChange, ...props }: RadioGroupProps<Value>) {
  return (
    <Headless
      onValueChange={(value) => onValueChange?.(value as Value)}
      className={cn('flex flex-col gap-2', className)}
      {...props}
    />
  )
}

/** One option. Its text is a `Label` with `htmlFor` set to the item's `id`. */
export function RadioGroupItem({ className, ...props }: Styled<ComponentProps<typeof Radio.Root>>) {
  return (
    <Radio.Root
      nativeButton
      render={<button type="button" />}
      className={cn(
        'relative inline-flex size-4 shrink-0 items-center justify-center rounded-full border border-input bg-surface transition-colors',
        'after:absolute after:-inset-2 pointer-coarse:after:-inset-3.5 hover:border-muted-foreground data-checked:border-primary data-checked:bg-primary',
        'data-disabled:cursor-not-allowed data-disabled:opacity-50',
        className,
      )}
      {...props}
    >
      <Radio.Indicator className="size-1.5 rounded-full bg-primary-foreground forced-colors:bg-[CanvasText]" />
    </Radio.Root>
  )
}
