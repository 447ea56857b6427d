import { useId, useState } from 'react'
import { isSameText } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { type ConfirmDialogProps, useConfirmation } from './confirm-dialog'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  SMALL_DIALOG,
} from './dialog'
import { Input } from './input'

interface ConfirmDeleteDialogProps extends Omit<ConfirmDialogProps, 'variant'> {
  /** The text that the user has to type, such as the name of the record. If it is empty, any text is accepted. */
  confirmValue: string
}

/** Asks the user to type a text before something important is deleted. For other confirmations use `ConfirmDialog`. */
export function ConfirmDeleteDialog({ open, onOpenChange, confirmValue, ...props }: ConfirmDeleteDialogProps) {
  const { t } = useTexts('common')
  const { title, description, confirmLabel = t('delete'), onConfirm } = props
  const { isPending, start } = useConfirmation(onConfirm, onOpenChange)
  const [typed, setTyped] = useState('')
  const field = useId()
  if (!open && typed) setTyped('')
  // Also true for a text without visible characters.
  const isEmpty = (text: string) => isSameText('', text)
  const confirmed = isEmpty(confirmValue) ? !isEmpty(typed) : isSameText(typed, confirmValue)
  return (
    <Dialog open={open} onOpenChange={onOpenChange} saving={isPending}>
      <DialogContent showCloseButton={false} className={SMALL_DIALOG}>
        <form
          className="contents"
          onSubmit={(event) => {
            event.preventDefault()
            // React events bubble through portals: a form around the dialog would be submitted, too.
            event.stopPropagation()
            if (confirmed) void start()
          }}
        >
          <DialogHeader className="pr-5 pb-0">
            <DialogTitle>{title}</DialogTitle>
            {description && <DialogDescription>{description}</DialogDescription>}
          </DialogHeader>
          <div className="flex flex-col gap-2">
            <label htmlFor={field} className="wrap-anywhere text-sm">
              {t('typeToConfirmPrefix')} <strong className="select-all font-semibold">{confirmValue}</strong>{' '}
              {t('typeToConfirmSuffix')}
            </label>
            <Input
              id={field}
              value={typed}
              placeholder={confirmValue}
              autoComplete="off"
              spellCheck={false}
              onChange={(event) => setTyped(event.target.value)}
            />
          </div>
          <DialogFooter className="pt-0">
            <Button type="button" variant="outline" disabled={isPending} onClick={() => onOpenChange(false)}>
              {t('cancel')}
            </Button>
            <Button type="submit" variant="destructive" disabled={!confirmed} loading={isPending}>
              {confirmLabel}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
