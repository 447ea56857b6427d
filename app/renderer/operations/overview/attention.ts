import { getChannelStatusPriority } from '@/channels/channel-health'
import { ROUTES } from '@/foundation/routes'
import type { TextKey, TextValues } from '@/foundation/texts/translator'
import type { CronJob } from '../jobs/cron-job'
import type { OverviewData, QuotaUsage } from './use-overview-data'

export type AttentionSeverity = 'critical' | 'warning' | 'info' | 'success'

export interface AttentionItem {
  id: string
  severity: AttentionSeverity
  title: string
  description?: string
  /** How many things it is about. */
  count?: number
  to?: string
  actionLabel?: string
}

type Translate = (key: TextKey<'overview'>, values?: TextValues) => string

type Found = Omit<AttentionItem, 'title' | 'actionLabel'> | undefined

/** What needs somebody, the worst first. */
export function buildAttentionItems(data: OverviewData, t: Translate): AttentionItem[] {
  const forAdmins = data.isAdmin ? [databaseIssue, channelIssues, failedJobs] : []
  const rules = [...forAdmins, nearLimits, ...(data.isAdmin ? [recentRuns] : [])]
  const items = rules.flatMap((rule) => {
    const found = rule(data, t)
    if (!found) return []
    const texts = TEXTS[found.id as keyof typeof TEXTS]
    return [{ ...found, title: t(texts.title), actionLabel: t(texts.action) }]
  })
  // Nobody knows that all is well while something couldn't be asked.
  if (items.length > 0 || data.lastUpdated === undefined || data.failure) return items
  return [
    {
      id: 'all-good',
      severity: 'success',
      title: t('attention.allGood.title'),
      description: t('attention.allGood.description'),
    },
  ]
}

const TEXTS = {
  database: { title: 'attention.database.title', action: 'attention.database.action' },
  'channels-attention': { title: 'attention.channels.title', action: 'attention.channels.action' },
  'cron-failed': { title: 'attention.cron.title', action: 'attention.cron.action' },
  'quota-warning': { title: 'attention.quota.title', action: 'attention.quota.action' },
  'traces-error': { title: 'attention.tracesError.title', action: 'attention.tracesError.action' },
  'traces-running': { title: 'attention.tracesRunning.title', action: 'attention.tracesRunning.action' },
} as const

function databaseIssue({ health }: OverviewData, t: Translate): Found {
  const status = health?.database
  if (!status || status === 'ok') return
  return {
    ...{ id: 'database', severity: 'critical', to: ROUTES.CONFIG },
    description: t('attention.database.description', { status }),
  }
}

function channelIssues({ channels = {} }: OverviewData, t: Translate): Found {
  const ill = Object.values(channels)
    .map((status) => ({ status, priority: getChannelStatusPriority(status, status.enabled ?? true) }))
    .filter(({ priority }) => priority > 0)
    .sort((one, other) => other.priority - one.priority)
  const worst = ill[0]?.status
  if (!worst) return
  return {
    id: 'channels-attention',
    severity: worst.state === 'failed' ? 'critical' : 'warning',
    description: worst.summary || worst.detail || t('attention.channels.description'),
    count: ill.length,
    to: ROUTES.CHANNELS,
  }
}

const HEALTHY_JOB_STATUSES = ['ok', 'success', 'completed', 'running']

export function isFailedJob({ enabled, state }: CronJob): boolean {
  const status = state?.lastStatus?.trim().toLowerCase()
  return enabled && !!status && !HEALTHY_JOB_STATUSES.includes(status)
}

function failedJobs({ jobs = [] }: OverviewData): Found {
  const failed = jobs.filter(isFailedJob)
  if (!failed[0]) return
  return {
    ...{ id: 'cron-failed', severity: 'warning', to: ROUTES.CRON },
    ...{ description: failed[0].name, count: failed.length },
  }
}

const NEAR_LIMIT = 0.85

function nearLimits({ quota }: OverviewData): Found {
  const near = (quota?.entries ?? []).filter(isNearLimit)
  if (!near[0]) return
  return {
    ...{ id: 'quota-warning', severity: 'warning', to: ROUTES.USAGE },
    ...{ description: near[0].userId, count: near.length },
  }
}

function isNearLimit({ hour, day, week }: NonNullable<QuotaUsage['entries']>[number]): boolean {
  return [hour, day, week].some((window) => window && window.limit > 0 && window.used / window.limit >= NEAR_LIMIT)
}

function recentRuns({ traces }: OverviewData, t: Translate): Found {
  const has = (status: string) => traces.some((trace) => trace.status === status)
  if (has('error'))
    return {
      ...{ id: 'traces-error', severity: 'warning', to: ROUTES.TRACES },
      description: t('attention.tracesError.description'),
    }
  if (has('running'))
    return {
      ...{ id: 'traces-running', severity: 'info', to: ROUTES.TRACES },
      description: t('attention.tracesRunning.description'),
    }
}
