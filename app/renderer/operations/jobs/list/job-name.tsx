import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { RenameField } from '@/foundation/ui/rename-field'
import { type CronJob, cronJobLabel, cronJobStatus } from '../cron-job'
import { CronStatusBadge } from '../cron-status-badge'
import { MOST_LETTERS } from '../use-cron-jobs'

interface JobNameProps {
  job: CronJob
  nowMs: number
  to: string
  onRename: (displayName: string) => Promise<unknown>
}

/** Names the job, leads to it and changes its name in place. Beside it stands how the job is, unless all is well. */
export function JobName({ job, nowMs, to, onRename }: JobNameProps) {
  const { t } = useTexts('cron')
  const [isRenaming, setRenaming] = useState(false)
  const label = cronJobLabel(job)
  if (isRenaming) {
    return (
      <RenameField
        name={label}
        label={t('rename.action')}
        emptyError={t('rename.emptyError')}
        maxLength={MOST_LETTERS}
        onSave={onRename}
        onClose={() => setRenaming(false)}
      />
    )
  }
  return (
    // In the line of the text, so that they follow its last word.
    <span className="wrap-anywhere block *:align-middle">
      <Link to={to} className="mr-1.5 font-medium hover:underline">
        {label}
      </Link>
      {!QUIET.includes(cronJobStatus(job, nowMs)) && <CronStatusBadge job={job} nowMs={nowMs} />}
      <IconButton
        size="icon-xs"
        label={t('rename.action')}
        onClick={() => setRenaming(true)}
        className="-my-1 text-muted-foreground md:opacity-0 md:focus-visible:opacity-100 md:group-hover/job:opacity-100 md:pointer-coarse:opacity-100"
      >
        <Pencil />
      </IconButton>
    </span>
  )
}

const QUIET = ['ok', 'disabled']
