import { SwitchField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Fact, Facts } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { SettingsSection } from '@/foundation/ui/settings-row'
import type { CronJob } from '../cron-job'
import { CronStatusBadge } from '../cron-status-badge'
import { AgentField } from '../form/agent-field'
import type { CronJobEditValues } from '../form/job-values'
import { NO_TARGET } from './delivery-section'

/** The agent that runs the job, and the job's status. */
export function AgentAndStatusSection({ job, edits }: { job: CronJob; edits: UseFormReturn<CronJobEditValues> }) {
  const { t } = useTexts('cron')
  const { nextRunAtMs, lastRunAtMs, lastStatus, lastError } = job.state ?? {}
  return (
    <SettingsSection title={t('detail.agentStatus')}>
      <div className="py-4">
        <AgentField {...edits.field('agentId')} onChange={(agentId) => edits.setValues({ agentId, ...NO_TARGET })} />
      </div>
      <SwitchField
        {...edits.field('enabled')}
        label={t('columns.enabled')}
        hint={t(edits.values.enabled ? 'detail.enabled' : 'detail.disabled')}
      />
      {(nextRunAtMs || lastRunAtMs || lastStatus || lastError) && (
        <div className="flex flex-col gap-4 py-4">
          <Facts>
            {!!nextRunAtMs && (
              <Fact label={t('detail.infoRows.nextRun')}>
                <LocalTime date={nextRunAtMs} form="dateTime" />
              </Fact>
            )}
            {!!lastRunAtMs && (
              <Fact label={t('detail.infoRows.lastRun')}>
                <LocalTime date={lastRunAtMs} form="dateTime" />
              </Fact>
            )}
            {lastStatus && (
              <Fact label={t('detail.infoRows.lastStatus')}>
                <CronStatusBadge job={job} />
              </Fact>
            )}
          </Facts>
          {lastError && <LastError text={lastError} />}
        </div>
      )}
    </SettingsSection>
  )
}

export function LastError({ text }: { text: string }) {
  const { t } = useTexts('cron')
  return (
    <Alert tone="danger" role="group">
      <AlertTitle>{t('detail.lastError')}</AlertTitle>
      <AlertDescription className="max-h-60 overflow-y-auto whitespace-pre-wrap font-mono text-xs">
        {text}
      </AlertDescription>
    </Alert>
  )
}
