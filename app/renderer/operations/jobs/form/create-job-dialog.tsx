import { lazyPart } from '@/foundation/screens/lazy-part'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import type { CronJobInput } from '../cron-job'

interface CronJobDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Tells by itself when nothing was created, and rejects. */
  onSubmit: (input: CronJobInput) => Promise<unknown>
}

/** The form and its checks load with the first opening. */
const CreateJobForm = lazyPart(() => import('./create-job-form'), 'CreateJobForm', <FormSkeleton fields={8} />)

export function CronJobDialog({ open, onOpenChange, onSubmit }: CronJobDialogProps) {
  const { t } = useTexts('cron')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-3xl">
        <DialogHeader>
          <DialogTitle>{t('create.title')}</DialogTitle>
        </DialogHeader>
        <CreateJobForm onSubmit={onSubmit} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}
