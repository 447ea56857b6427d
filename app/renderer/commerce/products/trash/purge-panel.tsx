import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { isPurging, usePurgeOperation } from '../use-products'

interface PurgePanelProps {
  operationId: string
  onDismiss: () => void
}

/** The status of the latest permanent deletion. Nothing is shown once it is completed. */
export function PurgePanel({ operationId, onDismiss }: PurgePanelProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { data: operation } = usePurgeOperation(operationId)
  if (!operationId || !operation || operation.status === 'completed') return null
  const { status, blocked_reference_count: count } = operation
  return (
    <Alert variant={isPurging(status) ? 'default' : 'destructive'}>
      <AlertTitle>{tOr(`trash.purgeStatus.${status}`, status)}</AlertTitle>
      {status === 'blocked' && typeof count === 'number' && (
        <AlertDescription>{t('trash.purgeBlocked', { count })}</AlertDescription>
      )}
      <AlertDescription>{t('trash.purgeOperationHint')}</AlertDescription>
      <Button type="button" variant="outline" size="sm" className="mt-1.5 w-fit" onClick={onDismiss}>
        {t('trash.dismissOperation')}
      </Button>
    </Alert>
  )
}
