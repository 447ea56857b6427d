import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'

interface OrderFormProps {
  /** The error above the fields; empty for none. */
  error: string
  label: string
  isOrdering: boolean
  disabled?: boolean
  onSubmit: () => void
  onCancel: () => void
  children: ReactNode
}

/** The form of every dialog that creates a payment order: an error, the dialog's own fields, and the buttons. */
export function OrderForm({ error, label, isOrdering, disabled, onSubmit, onCancel, children }: OrderFormProps) {
  const { t } = useTexts('billing')
  return (
    <form
      noValidate
      className="contents"
      onSubmit={(event) => {
        event.preventDefault()
        if (!isOrdering) onSubmit()
      }}
    >
      {error && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertDescription>{error}</AlertDescription>
        </Alert>
      )}
      {children}
      <DialogFooter>
        <Button type="button" variant="outline" onClick={onCancel}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" disabled={disabled} loading={isOrdering}>
          {isOrdering ? t('topup.creating') : label}
        </Button>
      </DialogFooter>
    </form>
  )
}
