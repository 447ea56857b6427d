import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'

interface OrderFormProps {
  /** Why nothing was ordered. */
  problem: string
  label: string
  isOrdering: boolean
  disabled?: boolean
  onSubmit: () => void
  onCancel: () => void
  children: ReactNode
}

/** What every window that leads to a payment has around its own fields. */
export function OrderForm({ problem, label, isOrdering, disabled, onSubmit, onCancel, children }: OrderFormProps) {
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
      {problem && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertDescription>{problem}</AlertDescription>
        </Alert>
      )}
      {children}
      <DialogFooter>
        <Button type="button" variant="outline" onClick={onCancel}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" disabled={disabled} waits={isOrdering}>
          {isOrdering ? t('topup.creating') : label}
        </Button>
      </DialogFooter>
    </form>
  )
}
