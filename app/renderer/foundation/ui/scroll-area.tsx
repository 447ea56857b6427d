import { ScrollArea as Headless } from '@base-ui/react/scroll-area'
import type { ComponentProps } from 'react'
import { cn, type Styled } from './cn'

/** A scrollable area. The caller sets its height, for example with `max-h-…`. */
export function ScrollArea({ className, children, ...props }: Styled<ComponentProps<typeof Headless.Root>>) {
  return (
    <Headless.Root className={cn('relative flex min-h-0 flex-col', className)} {...props}>
      <Headless.Viewport className="min-h-0 flex-1 overscroll-contain rounded-[inherit] focus-visible:-outline-offset-2">
        {children}
      </Headless.Viewport>
      <ScrollBar />
      <Headless.Corner />
    </Headless.Root>
  )
}

function ScrollBar({ className, ...props }: Styled<ComponentProps<typeof Headless.Scrollbar>>) {
  return (
    <Headless.Scrollbar
      className={cn(
        'flex w-2 justify-center p-0.5 opacity-0 transition-opacity data-hovering:opacity-100 data-scrolling:opacity-100',
        className,
      )}
      {...props}
    >
      <Headless.Thumb className="w-full rounded-full bg-border-strong" />
    </Headless.Scrollbar>
  )
}
