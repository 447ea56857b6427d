import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from './cn'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  type DialogProps,
  DialogTitle,
  SMALL_DIALOG,
} from './dialog'

export interface TitledDialogProps extends DialogProps {
  title: ReactNode
  icon?: LucideIcon
  description?: ReactNode
  /** A `small` dialog doesn't fill the screen on phones. */
  size?: keyof typeof SIZES
  className?: string
}

/** The standard dialog, with a title. Use `Dialog` and its parts only for one with another header, or without any. */
export function TitledDialog(props: TitledDialogProps) {
  const { title, icon: Icon, description, size, className, children, ...dialog } = props
  return (
    <Dialog {...dialog}>
      <DialogContent className={cn(size && SIZES[size], className)}>
        <DialogHeader>
          <DialogTitle className={Icon && 'flex items-center gap-2'}>
            {Icon && <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />}
            {title}
          </DialogTitle>
          {description && <DialogDescription>{description}</DialogDescription>}
        </DialogHeader>
        {children}
      </DialogContent>
    </Dialog>
  )
}

const SIZES = {
  small: SMALL_DIALOG,
  md: 'max-w-md',
  xl: 'max-w-xl',
  '2xl': 'max-w-2xl',
  '3xl': 'max-w-3xl',
  '5xl': 'max-w-5xl',
}
