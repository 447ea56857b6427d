import { lazyComponent } from '@/foundation/screens/lazy-component'
import { useTexts } from '@/foundation/texts/use-texts'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { CronJobInput } from '../cron-job'

interface CronJobDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Rejects if the job wasn't created, after showing an error toast. */
  onSubmit: (input: CronJobInput) => Promise<unknown>
}

/** The form and its validation are only loaded when the dialog first opens. */
const CreateJobForm = lazyComponent(() => import('./create-job-form'), 'CreateJobForm', <FormSkeleton fields={8} />)

export function CronJobDialog({ open, onOpenChange, onSubmit }: CronJobDialogProps) {
  const { t } = useTexts('cron')
  return (
    <TitledDialog open={open} onOpenChange={onOpenChange} size="3xl" title={t('create.title')}>
      <CreateJobForm onSubmit={onSubmit} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}
