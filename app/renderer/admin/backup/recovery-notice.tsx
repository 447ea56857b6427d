import { TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'

export function RecoveryNotice() {
  const { t } = useTexts('backup')
  return (
    <Alert tone="warning" icon={<TriangleAlert />}>
      <AlertTitle>{t('recoveryNotice.title')}</AlertTitle>
      <AlertDescription>{t('recoveryNotice.description')}</AlertDescription>
      <AlertDescription>{t('recoveryNotice.checklist')}</AlertDescription>
    </Alert>
  )
}
