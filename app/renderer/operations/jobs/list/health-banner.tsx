import { TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import type { CronSchedulerStatus } from '../cron-job'

interface HealthBannerProps {
  status: CronSchedulerStatus | undefined
  /** Enabled jobs that should have run by now. */
  overdue: number
}

/** Says when jobs may not run, the worst reason first; a scheduler that is switched off has none. */
export function HealthBanner({ status, overdue }: HealthBannerProps) {
  const { t } = useTexts('cron')
  const { enabled, scheduler } = status ?? {}
  if (enabled !== true || !scheduler) return null
  const { stalled, lastError: error, consecutiveErrors = 0 } = scheduler
  if (stalled) {
    return (
      <Alert tone="danger" icon={<TriangleAlert />}>
        <AlertTitle>{t('health.schedulerStalledTitle')}</AlertTitle>
        <AlertDescription>
          {error ? t('health.schedulerStalledWithError', { error }) : t('health.schedulerStalledDesc')}
        </AlertDescription>
      </Alert>
    )
  }
  if (consecutiveErrors > 0) {
    return (
      <Alert tone="danger" icon={<TriangleAlert />}>
        <AlertTitle>{t('health.schedulerErrorTitle')}</AlertTitle>
        <AlertDescription>
          {t('health.schedulerErrorDesc', { count: consecutiveErrors, error: error || t('health.unknownError') })}
        </AlertDescription>
      </Alert>
    )
  }
  if (overdue === 0) return null
  return (
    <Alert tone="warning" icon={<TriangleAlert />}>
      <AlertTitle>{t('health.overdueTitle')}</AlertTitle>
      <AlertDescription>{t('health.overdueDesc', { count: overdue })}</AlertDescription>
    </Alert>
  )
}
