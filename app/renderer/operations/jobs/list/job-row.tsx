import { Copy, Play, Trash2 } from 'lucide-react'
import type { MouseEvent } from 'react'
import { useNavigate } from 'react-router'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { IconButton } from '@/foundation/ui/icon-button'
import { RowActions } from '@/foundation/ui/row-actions'
import { Switch } from '@/foundation/ui/switch'
import { TableActions, TableCell, TableRow } from '@/foundation/ui/table'
import { type CronJob, cronJobLabel, cronPayloadMessage, isRunning } from '../cron-job'
import { cronDeliveryText, cronRunScheduleSummary } from '../cron-texts'
import { CronDeliveryBadge } from '../delivery-badge'
import type { useCronJobChanges } from '../use-cron-job-changes'
import { useCronTexts } from '../use-cron-texts'
import { JobName } from './job-name'
import { JobTimes } from './job-times'

interface JobRowProps {
  job: CronJob
  nowMs: number
  to: string
  /** The agent's name. */
  agent: string | undefined
  /** By channel name, as returned by `keyOf`. */
  channelTypes: ReadonlyMap<string, string>
  changes: ReturnType<typeof useCronJobChanges>
  onDelete: (job: CronJob) => void
}

/** A row of the job list, with the actions that don't need the detail page. */
export function CronJobCard({ job, nowMs, to, agent, channelTypes, changes, onDelete }: JobRowProps) {
  const texts = useCronTexts()
  const { t } = texts
  const navigate = useNavigate()
  const isNarrow = useIsNarrowScreen()
  const { id, name, enabled } = job
  const label = cronJobLabel(job)
  const schedule = cronRunScheduleSummary(job, texts)
  const delivery = cronDeliveryText(job, t)
  const task = cronPayloadMessage(job.payload)
  const run = {
    label: t('detail.runNow'),
    icon: Play,
    onSelect: () => changes.runJob.mutate(id),
    disabledReason: isRunning(job) ? t('detail.running') : undefined,
  }

  function open({ target }: MouseEvent) {
    if (!(target as Element).closest('a, button, form')) navigate(to)
  }

  return (
    <TableRow className="group/job" onClick={open}>
      <TableCell className="not-stacked:max-w-44 not-stacked:xl:max-w-64 not-stacked:align-top">
        <JobName job={job} nowMs={nowMs} to={to} rename={changes.renameJob} />
        <span className="block truncate font-normal text-muted-foreground text-xs" title={name}>
          {t('create.slugLabel')}: <code>{name}</code>
        </span>
        <span className="block truncate font-normal text-muted-foreground text-xs">
          {agent || t('card.defaultAgent')}
        </span>
      </TableCell>
      <TableCell
        className="stacked:col-span-2 not-stacked:max-w-36 not-stacked:xl:max-w-48 not-stacked:align-top"
        title={schedule}
      >
        {schedule}
      </TableCell>
      <TableCell className="stacked:col-span-2 not-stacked:align-top">
        <JobTimes job={job} nowMs={nowMs} />
      </TableCell>
      <TableCell className="stacked:col-span-2 not-stacked:max-w-52 not-stacked:align-top">
        <span className="flex min-w-0 items-center gap-1.5" title={delivery}>
          <CronDeliveryBadge job={job} deliveryChannelType={channelTypes.get(keyOf(job.deliverChannel))} />
          <span className="truncate">{delivery}</span>
        </span>
        <span className="block truncate text-muted-foreground text-xs" title={task}>
          {task}
        </span>
      </TableCell>
      <TableActions className="not-stacked:align-top">
        <Switch
          size="sm"
          className="mr-2"
          checked={enabled}
          onCheckedChange={(next) => changes.toggleJob.mutate({ jobId: id, enabled: next })}
          aria-label={`${t(enabled ? 'card.disable' : 'card.enable')}: ${label}`}
          title={t(enabled ? 'card.disable' : 'card.enable')}
        />
        {!isNarrow && (
          <IconButton label={run.label} loading={isRunning(job)} onClick={run.onSelect}>
            <Play />
          </IconButton>
        )}
        <RowActions
          actions={[
            isNarrow && run,
            { label: t('card.duplicate'), icon: Copy, onSelect: () => changes.duplicateJob.mutate(job) },
            {
              label: t('delete.confirmLabel'),
              icon: Trash2,
              destructive: true,
              onSelect: () => onDelete(job),
            },
          ]}
        />
      </TableActions>
    </TableRow>
  )
}

/** Channel names are compared in lowercase, without surrounding spaces. */
export function keyOf(channel: string | undefined): string {
  return channel?.trim().toLowerCase() ?? ''
}
