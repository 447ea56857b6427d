import { TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import type { CronSchedulerStatus } from '../cron-job'

interface HealthBannerProps {
  status: CronSchedulerStatus | undefined
  /** The number of overdue jobs. */
  overdue: number
}

/** Warns that jobs may not run, and shows the most severe reason. Hidden while the scheduler is turned off. */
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
