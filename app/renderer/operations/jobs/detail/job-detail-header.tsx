import { Clock, Play, Power, Trash2 } from 'lucide-react'
import { useAgentLabel } from '@/agents/use-agent-label'
import { Badge } from '@/foundation/ui/badge'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { type CronJob, cronJobLabel } from '../cron-job'
import { cronScheduleKindTitle, formatCronSchedule } from '../cron-texts'
import { useCronTexts } from '../use-cron-texts'

interface CronJobDetailHeaderProps {
  job: CronJob
  backTo: string
  isRunning: boolean
  onRun: () => Promise<unknown>
  onToggle: () => void
  onDelete: () => void
}

export function CronJobDetailHeader({ job, backTo, isRunning, onRun, onToggle, onDelete }: CronJobDetailHeaderProps) {
  const texts = useCronTexts()
  const { t } = texts
  const agentLabel = useAgentLabel()
  const { enabled, agentId, name, schedule } = job
  const state = t(enabled ? 'detail.enabled' : 'detail.disabled')
  const runText = t(isRunning ? 'detail.running' : 'detail.runNow')
  const toggleText = t(enabled ? 'detail.disable' : 'detail.enable')
  return (
    <RecordHeader
      pinned
      backTo={backTo}
      backLabel={t('allTasks')}
      name={cronJobLabel(job)}
      icon={<Clock aria-hidden className="size-5 shrink-0 text-muted-foreground" />}
      status={<StatusBadge status={enabled ? 'success' : 'default'} label={state} />}
      details={
        <>
          <Badge variant="outline">{cronScheduleKindTitle(schedule.kind, t)}</Badge>
          <span>{[formatCronSchedule(job, texts), agentLabel(agentId) ?? agentId].filter(Boolean).join(' · ')}</span>
          <span title={name} className="min-w-0 basis-full truncate">
            {t('create.slugLabel')}: <code>{name}</code>
          </span>
        </>
      }
      actions={
        <>
          <RecordAction icon={<Play />} label={runText} loading={isRunning} onClick={onRun} />
          <RecordAction icon={<Power />} label={toggleText} onClick={onToggle} />
          <RecordAction variant="destructive-outline" icon={<Trash2 />} label={t('delete.title')} onClick={onDelete} />
        </>
      }
    />
  )
}
