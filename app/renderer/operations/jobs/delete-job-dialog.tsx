import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog, type ConfirmDialogProps } from '@/foundation/ui/confirm-dialog'
import { type CronJob, cronJobLabel } from './cron-job'

interface DeleteJobDialogProps extends Pick<ConfirmDialogProps, 'open' | 'onOpenChange' | 'onConfirm'> {
  job: CronJob
}

export function DeleteJobDialog({ job, ...props }: DeleteJobDialogProps) {
  const { t } = useTexts('cron')
  return (
    <ConfirmDialog
      title={t('delete.title')}
      description={t('delete.description', { name: cronJobLabel(job) })}
      confirmLabel={t('delete.confirmLabel')}
      variant="destructive"
      {...props}
    />
  )
}
