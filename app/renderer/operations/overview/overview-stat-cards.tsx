import { Activity, Bot, Inbox, MessageSquare, Radio } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatCount, formatNumber } from '@/foundation/format/numbers'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { FiveStatCards, StatCard } from '@/foundation/ui/stat-card'
import { useInboxUnreadCount } from '@/inbox/conversations/use-inbox-unread-count'
import type { OverviewData } from './use-overview-data'

const UNKNOWN = '—'

/** Today's key figures. */
export function OverviewStatCards({ data, costCard }: { data: OverviewData; costCard?: ReactNode }) {
  const { t, language } = useTexts('overview')
  const { quota, status, channels, channelInstances, loading } = data
  const unread = useInboxUnreadCount()
  const enabledChannels = channelInstances?.filter(({ enabled }) => enabled).length
  const runningChannels = Object.values(channels ?? {}).filter(({ running }) => running).length
  const agentTotal = status?.agentTotal ?? status?.agents?.length ?? 0
  const runningAgents = (status?.agents ?? []).filter(({ isRunning }) => isRunning).length
  const ratio = (some: number, all: number) =>
    all === 0 ? '0' : [some, all].map((count) => formatNumber(count, language)).join(' / ')
  const users = quota?.uniqueUsersToday ?? 0
  return (
    <FiveStatCards>
      <StatCard
        icon={MessageSquare}
        label={t('statCards.conversations')}
        value={quota ? (quota.requestsToday ?? 0) : UNKNOWN}
        sub={users > 0 && t('statCards.users', { count: users })}
        loading={loading}
        to={ROUTES.TRACES}
      />
      <StatCard
        icon={Inbox}
        label={t('statCards.pending')}
        value={unread ?? UNKNOWN}
        sub={unread ? t('statCards.unread', { count: unread }) : unread === 0 && t('statCards.allClear')}
        loading={loading}
        to={ROUTES.CUSTOMER_INBOX}
      />
      <StatCard
        icon={Radio}
        label={t('statCards.channels')}
        value={channels && enabledChannels !== undefined ? ratio(runningChannels, enabledChannels) : UNKNOWN}
        sub={channels && !!enabledChannels && t('statCards.online')}
        loading={loading}
        to={ROUTES.CHANNELS}
      />
      {costCard ?? <TokensCard data={data} />}
      <StatCard
        icon={Bot}
        label={t('statCards.assistants')}
        value={status ? ratio(runningAgents, agentTotal) : UNKNOWN}
        sub={status && agentTotal > 0 && t('statCards.ready')}
        loading={loading}
        to={ROUTES.AGENTS}
      />
    </FiveStatCards>
  )
}

function TokensCard({ data: { quota, loading } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const { inputTokensToday: input = 0, outputTokensToday: output = 0 } = quota ?? {}
  return (
    <StatCard
      icon={Activity}
      label={t('statCards.tokens')}
      value={quota ? formatCount(input + output) : UNKNOWN}
      sub={quota && t('statCards.inOut', { input: formatCount(input), output: formatCount(output) })}
      loading={loading}
      to={ROUTES.USAGE}
    />
  )
}
