import { CircleAlert, CircleCheck, Info, TriangleAlert, X } from 'lucide-react'
import { type Toast, useToastStore } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'

const ICONS = {
  default: <Info className="text-info" />,
  success: <CircleCheck className="text-success" />,
  warning: <TriangleAlert className="text-warning" />,
  destructive: <CircleAlert className="text-danger" />,
}

/** Shows the toasts; once, at the root. They lie at the top, where neither a composer nor a save bar is covered. */
export function Toaster() {
  const toasts = useToastStore((state) => state.toasts)
  return (
    <div
      aria-live="polite"
      className="pointer-events-none fixed inset-x-0 top-3 z-60 flex flex-col items-center gap-2 px-3"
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
  return (
    <div
      data-variant={toast.variant}
      className="pointer-events-auto flex w-full max-w-sm gap-2.5 rounded-lg border border-border bg-raised py-2.5 pr-2 pl-3 text-sm shadow-lg transition-[opacity,translate] starting:-translate-y-2 starting:opacity-0"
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
        className="-mt-0.5 text-muted-foreground"
        aria-label={t('close')}
        onClick={() => dismiss(toast.id)}
      >
        <X />
      </Button>
    </div>
  )
}
