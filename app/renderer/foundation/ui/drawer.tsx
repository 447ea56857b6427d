import type { ReactNode } from 'react'
import { cn } from './cn'
import { DialogPrimitiveContent, DialogPrimitiveOverlay, DialogPrimitivePortal, DialogPrimitiveRoot } from './dialog'

interface DrawerProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Left: what stands beside a wide screen comes in over a narrow one. Right: a record, over the list it belongs to. */
  side?: 'left' | 'right'
  /** Gives it its width. */
  className?: string
  /** With a `DialogPrimitiveTitle`, which names it. */
  children: ReactNode
}

const SIDES = {
  left: 'left-0 max-w-[85vw] border-r bg-surface data-ending-style:-translate-x-full data-starting-style:-translate-x-full',
  right:
    'right-0 flex flex-col border-l bg-background data-ending-style:translate-x-full data-starting-style:translate-x-full',
}

/** A sheet as high as the window that slides in over the screen. */
export function Drawer({ open, onOpenChange, side = 'left', className, children }: DrawerProps) {
  return (
    <DialogPrimitiveRoot open={open} onOpenChange={onOpenChange}>
      <DialogPrimitivePortal>
        <DialogPrimitiveOverlay className="fixed inset-0 z-50 bg-overlay transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0" />
        <DialogPrimitiveContent
          className={cn(
            'fixed inset-y-0 z-50 border-border shadow-lg outline-none transition-transform duration-200',
            SIDES[side],
            className,
          )}
        >
          {children}
        </DialogPrimitiveContent>
      </DialogPrimitivePortal>
    </DialogPrimitiveRoot>
  )
}
