import { Save } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { cn } from './cn'
import { Spinner } from './spinner'

interface StickySaveBarProps {
  hint?: ReactNode
  label?: string
  onSave: () => void
  saving?: boolean
  disabled?: boolean
  /** `footer` sticks to the bottom of the form, `floating` to the window's lower right corner. */
  form?: 'footer' | 'floating'
  className?: string
}

export function StickySaveBar({
  hint,
  label,
  onSave,
  saving,
  disabled,
  form = 'footer',
  className,
}: StickySaveBarProps) {
  const { t } = useTexts('common')
  return (
    <div
      className={cn(
        'z-20 flex items-center justify-end gap-3',
        form === 'footer'
          ? 'sticky bottom-0 border-border border-t bg-background py-3'
          : 'fixed right-6 bottom-6 rounded-lg border border-border bg-raised p-2 shadow-md max-md:bottom-20',
        className,
      )}
    >
      {hint && <span className="min-w-0 text-muted-foreground text-sm">{hint}</span>}
      <Button type="button" onClick={onSave} disabled={saving || disabled}>
        {saving ? <Spinner className="text-current" /> : <Save />}
        {label ?? t('save')}
      </Button>
    </div>
  )
}
