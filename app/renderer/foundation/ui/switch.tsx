import { Switch as Headless } from '@base-ui/react/switch'
import type { ComponentProps } from 'react'
import { cn, type Styled } from './cn'

interface SwitchProps extends Styled<Omit<ComponentProps<typeof Headless.Root>, 'onCheckedChange'>> {
  onCheckedChange?: (checked: boolean) => void
  size?: 'default' | 'sm'
}

export function Switch({ size = 'default', className, onCheckedChange, ...props }: SwitchProps) {
  return (
    <Headless.Root
      nativeButton
      render={<button type="button" />}
      onCheckedChange={(checked) => onCheckedChange?.(checked)}
      className={cn(
        'relative inline-flex shrink-0 items-center rounded-full bg-input p-0.5 transition-colors',
        'after:absolute after:-inset-2 data-checked:bg-primary data-disabled:cursor-not-allowed data-disabled:opacity-50',
        size === 'sm' ? 'h-4 w-7' : 'h-5 w-9',
        className,
      )}
      {...props}
    >
      <Headless.Thumb
        className={cn(
          'block aspect-square h-full rounded-full bg-white shadow-sm transition-transform dark:data-checked:bg-primary-foreground',
          size === 'sm' ? 'data-checked:translate-x-3' : 'data-checked:translate-x-4',
        )}
      />
    </Headless.Root>
  )
}
