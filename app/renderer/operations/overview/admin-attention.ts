import { getChannelStatusPriority } from '@/channels/channel-health'
import { ROUTES } from '@/foundation/routes'
import type { CronJob } from '../jobs/cron-job'
import type { Finding, Translate } from './attention'
import type { OverviewData } from './use-overview-data'

function databaseIssue({ health }: OverviewData, t: Translate): Finding {
  const status = health?.database
  if (!status || status === 'ok') return
  return {
    id: 'database',
    severity: 'critical',
    to: ROUTES.CONFIG,
    description: t('attention.database.description', { status }),
  }
}

function channelIssues({ channels = {} }: OverviewData, t: Translate): Finding {
  const unhealthy = Object.values(channels)
    .map((status) => ({ status, priority: getChannelStatusPriority(status, status.enabled ?? true) }))
    .filter(({ priority }) => priority > 0)
    .sort((one, other) => other.priority - one.priority)
  const worst = unhealthy[0]?.status
  if (!worst) return
  return {
    id: 'channels-attention',
    severity: worst.state === 'failed' ? 'critical' : 'warning',
    description: worst.summary || worst.detail || t('attention.channels.description'),
    count: unhealthy.length,
    to: ROUTES.CHANNELS,
  }
}

const HEALTHY_JOB_STATUSES = ['ok', 'success', 'completed', 'running']

export function isFailedJob({ enabled, state }: CronJob): boolean {
  const status = state?.lastStatus?.trim().toLowerCase()
  return enabled && !!status && !HEALTHY_JOB_STATUSES.includes(status)
}

function failedJobs({ jobs = [] }: OverviewData): Finding {
  const failed = jobs.filter(isFailedJob)
  if (!failed[0]) return
  return {
    id: 'cron-failed',
    severity: 'warning',
    to: ROUTES.CRON,
    description: failed[0].name,
    count: failed.length,
  }
}

function recentRuns({ traces }: OverviewData, t: Translate): Finding {
  const has = (status: string) => traces.some((trace) => trace.status === status)
  if (has('error'))
    return {
      id: 'traces-error',
      severity: 'warning',
      to: ROUTES.TRACES,
      description: t('attention.tracesError.description'),
    }
  if (has('running'))
    return {
      id: 'traces-running',
      severity: 'info',
      to: ROUTES.TRACES,
      description: t('attention.tracesRunning.description'),
    }
}

/** The rules for admins only, to be applied before and after those for everyone. */
export const ADMIN_RULES = { before: [databaseIssue, channelIssues, failedJobs], after: [recentRuns] }
