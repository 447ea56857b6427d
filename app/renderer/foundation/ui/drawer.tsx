import type { ReactNode } from 'react'
import { cn } from './cn'
import { DialogPrimitiveContent, DialogPrimitiveOverlay, DialogPrimitivePortal, DialogPrimitiveRoot } from './dialog'

interface DrawerProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Sets the width. */
  className?: string
  /** Has to include a `DialogPrimitiveTitle` as the accessible name. */
  children: ReactNode
}

/** Slides in from the left on a narrow screen, with content that is next to the page on a wide one. */
export function Drawer({ open, onOpenChange, className, children }: DrawerProps) {
  return (
    <DialogPrimitiveRoot open={open} onOpenChange={onOpenChange}>
      <DialogPrimitivePortal>
        <DialogPrimitiveOverlay className="fixed inset-0 z-50 bg-overlay transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0" />
        <DialogPrimitiveContent
          className={cn(
            'fixed inset-y-0 left-0 z-50 max-w-[85vw] border-border border-r bg-surface shadow-lg outline-none transition-transform duration-200 data-ending-style:-translate-x-full data-starting-style:-translate-x-full',
            className,
          )}
        >
          {children}
        </DialogPrimitiveContent>
      </DialogPrimitivePortal>
    </DialogPrimitiveRoot>
  )
}
