import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { RenameForm } from '@/foundation/ui/rename-form'
import { type CronJob, cronJobLabel, cronJobStatus } from '../cron-job'
import { CronStatusBadge } from '../cron-status-badge'
import { MAX_NAME_LENGTH, type useCronJobChanges } from '../use-cron-job-changes'

interface JobNameProps {
  job: CronJob
  nowMs: number
  to: string
  rename: ReturnType<typeof useCronJobChanges>['renameJob']
}

/**
 * The job's name, which links to its details and can be edited in place. A badge shows the status if it needs
 * attention.
 */
export function JobName({ job, nowMs, to, rename }: JobNameProps) {
  const { t } = useTexts('cron')
  const [isRenaming, setRenaming] = useState(false)
  const label = cronJobLabel(job)

  async function save(text: string) {
    const displayName = text.trim()
    if (!displayName) {
      toast.error(t('rename.emptyError'))
      throw new Error('A job needs a name')
    }
    if (displayName !== label || rename.isPending) await rename.mutateAsync({ jobId: job.id, displayName })
  }

  if (isRenaming) {
    return (
      <RenameForm
        value={label}
        label={t('rename.action')}
        maxLength={MAX_NAME_LENGTH}
        rename={{ mutateAsync: save, isPending: rename.isPending }}
        savesWhenLeft
        onClose={() => setRenaming(false)}
      />
    )
  }
  return (
    // Inline, so that the badge and the button follow the last word of the name.
    <span className="wrap-anywhere block *:align-middle">
      <Link to={to} className="mr-1.5 font-medium hover:underline">
        {label}
      </Link>
      {!STATUSES_WITHOUT_BADGE.includes(cronJobStatus(job, nowMs)) && <CronStatusBadge job={job} nowMs={nowMs} />}
      <IconButton
        size="icon-xs"
        label={t('rename.action')}
        onClick={() => setRenaming(true)}
        // The button takes up no space. Otherwise it could wrap to a line of its own, which looks empty until the user
        // hovers over the row.
        className="-my-1 -mr-6 pointer-coarse:mr-0 text-muted-foreground not-stacked:opacity-0 not-stacked:focus-visible:opacity-100 not-stacked:group-hover/job:opacity-100 not-stacked:pointer-coarse:opacity-100"
      >
        <Pencil />
      </IconButton>
    </span>
  )
}

const STATUSES_WITHOUT_BADGE = ['ok', 'disabled']
