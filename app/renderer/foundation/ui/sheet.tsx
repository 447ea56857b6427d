import type { ComponentProps } from 'react'
import { cn } from './cn'
import { DialogContent } from './dialog'

/**
 * The content of a `Dialog` that slides in from the right and is as high as the window, for example for a record of the
 * list behind it.
 */
export function SheetContent({ className, ...props }: ComponentProps<typeof DialogContent>) {
  return (
    <DialogContent
      className={cn(
        'my-0 mr-0 h-dvh max-h-none w-full rounded-none border-y-0 border-r-0 duration-200',
        'transition-[translate] data-ending-style:translate-x-full data-starting-style:translate-x-full',
        'data-ending-style:scale-100 data-starting-style:scale-100 data-ending-style:opacity-100 data-starting-style:opacity-100',
        className,
      )}
      {...props}
    />
  )
}
