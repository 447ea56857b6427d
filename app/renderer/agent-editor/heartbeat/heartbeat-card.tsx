import { Heart, ScrollText, Settings2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { lazyDialog } from '@/foundation/screens/lazy-dialog'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { Spinner } from '@/foundation/ui/spinner'
import { Switch } from '@/foundation/ui/switch'
import { useDialog } from '@/foundation/ui/use-dialog'
import { HeartbeatLogsDialog } from './heartbeat-logs-dialog'
import { useCountdown } from './use-countdown'
import type { HeartbeatConfig, HeartbeatState } from './use-heartbeat'

const HeartbeatConfigDialog = lazyDialog(() => import('./heartbeat-config-dialog'), 'HeartbeatConfigDialog')

interface HeartbeatCardProps {
  heartbeat: HeartbeatState
  /** The agent's workspace, whose channels can be selected in the settings. */
  tenantId?: string
}

/** A summary of an agent's heartbeat, with buttons for its settings and past runs. */
export function HeartbeatCard({ heartbeat, tenantId }: HeartbeatCardProps) {
  const { t } = useTexts('agents')
  const { agentId, query, config, toggle, update } = heartbeat
  const settings = useDialog()
  const logs = useDialog()

  return (
    <SettingsSection
      title={
        <span className="flex items-center gap-2">
          <Heart aria-hidden className={cn('size-4 text-danger', config?.enabled && 'animate-pulse fill-danger')} />
          {t('heartbeat.title')}
        </span>
      }
      action={
        config && (
          <Switch
            checked={config.enabled}
            onCheckedChange={toggle.mutate}
            loading={update.isPending}
            aria-label={t('heartbeat.toggle')}
          />
        )
      }
      layout="fields"
    >
      <DataState
        query={query}
        skeleton={
          <p aria-hidden className="flex items-center gap-2 text-muted-foreground text-sm">
            <Spinner />
            {t('heartbeat.loading')}
          </p>
        }
      >
        {(record) => (
          <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3">
            {record ? (
              <HeartbeatSummary config={record} />
            ) : (
              <p className="min-w-0 flex-1 basis-64 text-muted-foreground text-sm">{t('heartbeat.notConfigured')}</p>
            )}
            <div className="flex gap-2">
              <Button type="button" variant="outline" size="sm" onClick={() => settings.open(true)}>
                {record && <Settings2 />}
                {record ? t('heartbeat.configure') : t('heartbeat.setup')}
              </Button>
              {record && (
                <Button type="button" variant="outline" size="sm" onClick={() => logs.open(true)}>
                  <ScrollText />
                  {t('heartbeat.logs')}
                </Button>
              )}
            </div>
          </div>
        )}
      </DataState>
      {/* The code of the settings is loaded when they are opened for the first time. */}
      {settings.subject && <HeartbeatConfigDialog {...settings.dialog} heartbeat={heartbeat} tenantId={tenantId} />}
      <HeartbeatLogsDialog {...logs.dialog} agentId={agentId} />
    </SettingsSection>
  )
}

function HeartbeatSummary({ config }: { config: HeartbeatConfig }) {
  const { t } = useTexts('agents')
  const { activeHoursStart, activeHoursEnd, channel, chatId, model, lastRunAt, lastStatus, lastError } = config
  return (
    <div className="flex min-w-0 flex-1 basis-80 flex-col gap-1 text-sm">
      <Line className="text-foreground">
        <span className="font-medium">{t('heartbeat.every', { interval: Math.round(config.intervalSec / 60) })}</span>
        {activeHoursStart && activeHoursEnd && (
          <span>
            {activeHoursStart}–{activeHoursEnd}
          </span>
        )}
        {channel && <span className="wrap-anywhere">{chatId ? `${channel}/${chatId}` : channel}</span>}
        {model && <span className="wrap-anywhere font-medium text-brand">{model}</span>}
      </Line>
      <Line>
        {lastRunAt && (
          <span>
            {t('heartbeat.last')}: <LocalTime date={lastRunAt} form="relative" />
            {lastStatus && ` (${lastStatus})`}
          </span>
        )}
        {config.enabled && config.nextRunAt && <NextRun at={config.nextRunAt} />}
      </Line>
      <Line>
        <span>
          {t('heartbeat.runs')}: {config.runCount}
        </span>
        <span>
          {t('heartbeat.suppressed')}: {config.suppressCount}
        </span>
      </Line>
      {lastStatus === 'error' && lastError && (
        <p title={lastError} className="truncate text-danger">
          {lastError}
        </p>
      )}
    </div>
  )
}

function Line({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <p className={cn('flex flex-wrap gap-x-4 gap-y-0.5 text-muted-foreground tabular-nums empty:hidden', className)}>
      {children}
    </p>
  )
}

/** A component of its own, because it renders every second. */
function NextRun({ at }: { at: string }) {
  const { t } = useTexts('agents')
  const left = useCountdown(at)
  return (
    <span>
      {t('heartbeat.next')}: {left}
    </span>
  )
}
