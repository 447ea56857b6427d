import { lazy, Suspense } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useOpenings } from '@/foundation/ui/use-openings'
import type { CronJobInput } from '../cron-job'

interface CronJobDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Tells by itself when nothing was created, and rejects. */
  onSubmit: (input: CronJobInput) => Promise<unknown>
}

/** The form and its checks load with the first opening. */
const CreateJobForm = lazy(() => import('./create-job-form'))

export function CronJobDialog({ open, onOpenChange, onSubmit }: CronJobDialogProps) {
  const { t } = useTexts('cron')
  const opening = useOpenings(open)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-3xl">
        <DialogHeader>
          <DialogTitle>{t('create.title')}</DialogTitle>
        </DialogHeader>
        <ErrorBoundary>
          <Suspense fallback={<Skeleton className="h-96" />}>
            <CreateJobForm key={opening} onSubmit={onSubmit} onClose={() => onOpenChange(false)} />
          </Suspense>
        </ErrorBoundary>
      </DialogContent>
    </Dialog>
  )
}
