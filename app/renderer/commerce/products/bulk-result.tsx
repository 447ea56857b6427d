import { Check, CircleX, X } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { IconButton } from '@/foundation/ui/icon-button'
import type { BulkOperationResult } from './use-product-mutations'

interface BulkResultProps {
  result: BulkOperationResult
  /** The group of texts that describes the result. */
  of: 'bulk' | 'trash'
  onDismiss: () => void
}

const SHORT_ID = 8

/** The result of a bulk operation, shown until the user dismisses it. */
export function BulkResult({ result, of, onDismiss }: BulkResultProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { status, succeeded, total, failed, items } = result
  const isPartial = status === 'partial'
  return (
    <Alert
      variant={isPartial ? 'destructive' : 'default'}
      icon={isPartial ? <CircleX /> : <Check className="text-success" />}
      className="relative shrink-0 pr-10"
    >
      <AlertTitle>{t(`${of}.resultTitle`, { succeeded, total, count: total })}</AlertTitle>
      {failed > 0 && <AlertDescription>{t(`${of}.resultDescription`, { count: failed })}</AlertDescription>}
      <ul className="max-h-40 overflow-y-auto text-foreground text-xs">
        {items?.map(
          ({ product_id, error_code }) =>
            error_code && (
              <li key={product_id}>
                <code>{product_id.slice(0, SHORT_ID)}</code>: {tOr(`errors.${error_code}`, error_code)}
              </li>
            ),
        )}
      </ul>
      <IconButton label={t('common:close')} onClick={onDismiss} className="absolute top-1 right-1">
        <X />
      </IconButton>
    </Alert>
  )
}
