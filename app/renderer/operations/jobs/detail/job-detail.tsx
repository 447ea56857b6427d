import { TriangleAlert } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { onClockSync } from '@/foundation/connection/server-clock'
import { useForm } from '@/foundation/form/use-form'
import { clearUnsaved } from '@/foundation/leaving/leave-guards'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState, type LoadedData } from '@/foundation/ui/data-state'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type CronJob, cronJobLabel, isRunning } from '../cron-job'
import { defaultRunAtLocal } from '../cron-schedule'
import { DeleteJobDialog } from '../delete-job-dialog'
import { cronJobEditSchema } from '../form/job-form-schema'
import { buildCronPatch, cronEditValuesFromJob, JOB_LINKED_FIELDS } from '../form/job-values'
import { useCronJobChanges } from '../use-cron-job-changes'
import { useCronJobs } from '../use-cron-jobs'
import { CronJobDetailHeader } from './job-detail-header'
import { CronJobEditor } from './job-editor'
import { CronRunHistory } from './run-history'

interface CronJobDetailProps {
  job: CronJob
  /** Until this has loaded, the cached job is shown and can't be edited. */
  fresh: LoadedData<unknown>
  /** The job no longer exists. */
  isGone: boolean
  /** Shown if the job no longer exists, unless there are unsaved edits. */
  list: ReactNode
  backTo: string
  onDeleted: () => void
}

/** The detail page of a job, with its actions, settings and runs. */
export function CronJobDetail({ job, fresh, isGone, list, backTo, onDeleted }: CronJobDetailProps) {
  const { t } = useTexts('cron')
  const { runJob, toggleJob, deleteJob, updateJob } = useCronJobChanges()
  const deletion = useDialog()
  const toggling = useDialog<CronJob>()
  const starting = useStarting(job)
  // A run uses the stored settings, so it waits until those being saved are stored.
  const saving = useRef<Promise<void>>(undefined)
  const runs = starting.isStarting || isRunning(job)
  useCronJobs({ refetchInterval: runs && 3000 })
  // Kept in state. Otherwise the suggested time would change with every render.
  const [suggestedRunTime, setSuggestedRunTime] = useState(defaultRunAtLocal)
  const valuesOf = (one: CronJob) => cronEditValuesFromJob(one, suggestedRunTime)
  const edits = useForm(cronJobEditSchema, valuesOf(job), { linkedFields: JOB_LINKED_FIELDS })
  function suggestRunTime() {
    const next = defaultRunAtLocal()
    // Keep a time that the user has chosen.
    if (job.schedule.kind !== 'at' && edits.values.atLocal === suggestedRunTime) edits.setValue('atLocal', next)
    setSuggestedRunTime(next)
  }
  // The server's clock may only be known after the first render.
  const correctSuggestion = useEffectEvent(suggestRunTime)
  useEffect(() => onClockSync(() => correctSuggestion()), [])
  const toggleText = toggling.subject?.enabled ? 'disable' : 'enable'

  const isLost = isGone && !deletion.dialog.open
  if (isLost && !edits.isDirty) return list
  return (
    <div className="flex flex-col gap-5">
      <CronJobDetailHeader
        job={job}
        backTo={backTo}
        isRunning={runs}
        onRun={async () => {
          starting.begin()
          await saving.current
          await runJob.mutateAsync(job.id).catch(starting.end)
        }}
        onToggle={() => toggling.open(job)}
        onDelete={() => deletion.open(true)}
      />
      {isLost && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertTitle>{t('detail.goneTitle')}</AlertTitle>
          <AlertDescription>{t('detail.goneDesc')}</AlertDescription>
        </Alert>
      )}
      <Tabs defaultValue="overview">
        <TabsList>
          <TabsTrigger value="overview">{t('detail.tabs.overview')}</TabsTrigger>
          <TabsTrigger value="history">{t('detail.tabs.history')}</TabsTrigger>
        </TabsList>
        {/* Keeps unsaved edits while the user looks at the history. */}
        <TabsContent value="overview" keepMounted>
          <DataState query={fresh} skeleton={<FormSkeleton fields={8} />}>
            {() => (
              <CronJobEditor
                job={job}
                edits={edits}
                onRunOnce={suggestRunTime}
                onSave={(targets) => {
                  saving.current = edits.saveInPlace((_, merge) =>
                    updateJob.mutateAsync({
                      jobId: job.id,
                      buildPatch: (stored) => buildCronPatch(stored, merge(valuesOf(stored)), targets),
                    }),
                  )
                  return saving.current
                }}
              />
            )}
          </DataState>
        </TabsContent>
        <TabsContent value="history">
          <CronRunHistory jobId={job.id} />
        </TabsContent>
      </Tabs>
      <DeleteJobDialog
        {...deletion.dialog}
        job={job}
        onConfirm={async () => {
          await deleteJob.mutateAsync(job.id)
          clearUnsaved()
          onDeleted()
        }}
      />
      {toggling.subject && (
        <ConfirmDialog
          {...toggling.dialog}
          title={t(`${toggleText}.title`)}
          description={t(`${toggleText}.description`, { name: cronJobLabel(job) })}
          confirmLabel={t(`${toggleText}.confirmLabel`)}
          variant={toggling.subject.enabled ? 'destructive' : 'default'}
          onConfirm={() => toggleJob.mutateAsync({ jobId: job.id, enabled: !toggling.subject?.enabled })}
        />
      )}
    </div>
  )
}

/** Shows the job as running from the click until its state changes. */
function useStarting({ state }: CronJob) {
  const latest = `${state?.lastStatus} ${state?.lastRunAtMs}`
  const [before, setBefore] = useState<string>()
  if (before !== undefined && before !== latest) setBefore(undefined)
  return {
    isStarting: before === latest,
    begin: () => setBefore(latest),
    end: () => setBefore(undefined),
  }
}
