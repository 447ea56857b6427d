import { CircleAlert, CircleCheck, Info, TriangleAlert, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { type Toast, useToastStore } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { cn } from './cn'

const ICONS = {
  default: <Info className="text-info" />,
  success: <CircleCheck className="text-success" />,
  warning: <TriangleAlert className="text-warning" />,
  destructive: <CircleAlert className="text-danger" />,
}

/**
 * Shows the toasts. Rendered once, at the root. Toasts are in the free part of the top bar, where they cover no title,
 * search field, composer or save button. Phones have room for the latest one only. While a dialog is open, its header
 * is there, so the toasts are at the bottom.
 */
export function Toaster() {
  const toasts = useToastStore((state) => state.toasts)
  return (
    <div
      aria-live="polite"
      className={cn(
        'pointer-events-none fixed inset-x-1 top-0.5 z-60 flex flex-col items-center gap-2 max-md:*:not-last:hidden md:top-1 md:right-44 md:left-auto md:w-96',
        'dialog-open:top-auto dialog-open:bottom-20 md:dialog-open:right-auto md:dialog-open:bottom-4 md:dialog-open:left-4',
      )}
    >
      {toasts.map((toast) => (
        <ToastBox key={toast.id} toast={toast} />
      ))}
    </div>
  )
}

function ToastBox({ toast }: { toast: Toast }) {
  const { t } = useTexts('common')
  const dismiss = useToastStore((state) => state.dismiss)
  const pause = useToastStore((state) => state.pause)
  const [isFocused, setFocused] = useState(false)
  const [isHovered, setHovered] = useState(false)
  const isRead = isFocused || isHovered
  useEffect(() => (isRead ? pause(toast) : undefined), [isRead, pause, toast])
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hovering only keeps it on screen
    <div
      data-variant={toast.variant}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      // Not `onPointerEnter`: a toast that appears below a resting pointer would never disappear.
      onPointerMove={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
      className="pointer-events-auto flex w-full gap-2.5 max-md:max-w-lg rounded-lg border border-border bg-raised py-2 pr-2 pl-3 text-sm shadow-lg transition-[opacity,translate] starting:-translate-y-2 starting:opacity-0"
    >
      <span className="flex h-5 shrink-0 items-center [&_svg]:size-4">{ICONS[toast.variant]}</span>
      <div className="wrap-anywhere flex min-w-0 flex-1 flex-col">
        <p className="font-medium">{toast.title}</p>
        {toast.message && <p className="text-muted-foreground">{toast.message}</p>}
      </div>
      <Button
        type="button"
        variant="ghost"
        size="icon-xs"
        className="-my-0.5 text-muted-foreground pointer-coarse:-my-2.5 pointer-coarse:-mr-2"
        aria-label={t('close')}
        onClick={() => dismiss(toast.id)}
      >
        <X />
      </Button>
    </div>
  )
}
