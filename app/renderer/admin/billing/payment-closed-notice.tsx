import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'

/** Replaces an order form while payments are disabled. */
export function PaymentClosedNotice({ children }: { children?: ReactNode }) {
  const { t } = useTexts('billing')
  return (
    <Alert tone="warning" icon={<TriangleAlert />}>
      <AlertDescription>{t('topup.gatewayDisabled')}</AlertDescription>
      {children}
    </Alert>
  )
}
