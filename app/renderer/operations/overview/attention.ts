import { ROUTES } from '@/foundation/routes'
import type { TextKey, TextValues } from '@/foundation/texts/translator'
import type { OverviewData, QuotaUsage } from './use-overview-data'

type AttentionSeverity = 'critical' | 'warning' | 'info' | 'success'

export interface AttentionItem {
  id: string
  severity: AttentionSeverity
  title: string
  description?: string
  /** The number of affected channels, jobs or users. */
  count?: number
  to?: string
  actionLabel?: string
}

export type Translate = (key: TextKey<'overview'>, values?: TextValues) => string

export type Finding = Omit<AttentionItem, 'title' | 'actionLabel'> | undefined

type AttentionRule = (data: OverviewData, t: Translate) => Finding

export interface AttentionRules {
  before: AttentionRule[]
  after: AttentionRule[]
}

/** The items that need attention, in the order of their rules. Admins get additional ones. */
export function buildAttentionItems(
  data: OverviewData,
  t: Translate,
  { before, after }: AttentionRules = { before: [], after: [] },
): AttentionItem[] {
  const rules = [...before, nearLimits, ...after]
  const items = rules.flatMap((rule) => {
    const found = rule(data, t)
    if (!found) return []
    const texts = TEXTS[found.id as keyof typeof TEXTS]
    return [{ ...found, title: t(texts.title), actionLabel: t(texts.action) }]
  })
  // "All good" would be wrong while data is missing.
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

const NEAR_LIMIT = 0.85

function nearLimits({ quota }: OverviewData): Finding {
  const near = (quota?.entries ?? []).filter(isNearLimit)
  if (!near[0]) return
  return {
    id: 'quota-warning',
    severity: 'warning',
    to: ROUTES.USAGE,
    description: near[0].userId,
    count: near.length,
  }
}

function isNearLimit({ hour, day, week }: NonNullable<QuotaUsage['entries']>[number]): boolean {
  return [hour, day, week].some((period) => period && period.limit > 0 && period.used / period.limit >= NEAR_LIMIT)
}
