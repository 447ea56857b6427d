import { CircleAlert, Save } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { cn } from './cn'

interface StickySaveBarProps {
  hint?: ReactNode
  /** The labels of the fields with unsaved edits. They replace the hint. */
  unsaved?: readonly string[]
  /** The last save has failed, and its edits are still unsaved. */
  saveFailed?: boolean
  label?: string
  onSave: () => unknown
  saving?: boolean
  disabled?: boolean
  /** `footer` sticks to the bottom of the form, `floating` to the window's lower right corner. */
  form?: 'footer' | 'floating'
}

/** For a bar at the end of a long form. In low windows it isn't sticky, because it would cover the fields. */
export const STICKY_FOOTER = 'tall:sticky bottom-0 z-20 border-border border-t bg-background py-3'

/**
 * A save button that stays visible while the user scrolls through a long form. In low windows it is at the end of the
 * form instead, because it would cover the fields.
 */
export function StickySaveBar(props: StickySaveBarProps) {
  const { hint, unsaved = [], saveFailed, label, onSave, saving, disabled, form = 'footer' } = props
  const { t } = useTexts('common')
  const showsError = saveFailed && !saving
  return (
    <div
      data-pinned="bottom"
      className={cn(
        'z-20 flex items-center justify-end gap-3',
        form === 'footer'
          ? STICKY_FOOTER
          : 'tall:fixed right-6 bottom-6 ml-auto w-fit rounded-lg border border-border bg-raised p-2 shadow-md max-md:right-4 max-md:bottom-20',
      )}
    >
      <span role="status" className="min-w-0 text-muted-foreground text-sm empty:hidden">
        {showsError && (
          <span className="mr-2 inline-flex items-center gap-1.5 font-medium text-danger">
            <CircleAlert aria-hidden className="size-4 shrink-0" />
            {t('unsaved.failed')}
          </span>
        )}
        {unsaved.length > 0 ? t('unsaved.fields', { fields: unsaved.join(', ') }) : hint}
      </span>
      <Button type="button" onClick={onSave} loading={saving} disabled={disabled}>
        <Save />
        {label ?? t('save')}
      </Button>
    </div>
  )
}
