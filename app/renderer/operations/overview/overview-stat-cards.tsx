import { Activity, Bot, Coins, Inbox, MessageSquare, Radio } from 'lucide-react'
import { useWorkspaceWallet } from '@/admin/wallet/use-workspace-wallet'
import { formatMicroVnd } from '@/foundation/format/money'
import { formatCount } from '@/foundation/format/numbers'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatCard } from '@/foundation/ui/stat-card'
import { useInboxUnreadCount } from '@/inbox/conversations/use-inbox-unread-count'
import type { OverviewData } from './use-overview-data'

const UNKNOWN = '—'

/** How today goes, in five figures. */
export function OverviewStatCards({ data }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const { quota, status, channels, channelInstances, isAdmin, loading } = data
  const unread = useInboxUnreadCount()
  const enabledChannels = channelInstances?.filter(({ enabled }) => enabled).length
  const runningChannels = Object.values(channels ?? {}).filter(({ running }) => running).length
  const agentTotal = status?.agentTotal ?? status?.agents?.length ?? 0
  const runningAgents = (status?.agents ?? []).filter(({ isRunning }) => isRunning).length
  const ratio = (some: number, all: number) => (all === 0 ? '0' : `${some} / ${all}`)
  const users = quota?.uniqueUsersToday ?? 0
  return (
    <div className="grid grid-cols-2 gap-3 md:grid-cols-3 xl:grid-cols-5">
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
      {isAdmin ? <CostCard data={data} /> : <TokensCard data={data} />}
      <StatCard
        icon={Bot}
        label={t('statCards.assistants')}
        value={status ? ratio(runningAgents, agentTotal) : UNKNOWN}
        sub={status && agentTotal > 0 && t('statCards.ready')}
        loading={loading}
        to={ROUTES.AGENTS}
      />
    </div>
  )
}

function CostCard({ data: { quota, loading } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const { connected, tenantId } = useAuthStore()
  const { wallet } = useWorkspaceWallet(tenantId, connected)
  const isKnownToBeNothing = quota?.costToday === 0
  return (
    <StatCard
      icon={Coins}
      label={t('statCards.cost')}
      value={wallet ? formatMicroVnd(wallet.daily_spent_micro_vnd) : isKnownToBeNothing ? formatMicroVnd(0) : UNKNOWN}
      sub={quota && t('statCards.requests', { count: quota.requestsToday ?? 0 })}
      loading={loading}
      to={ROUTES.WALLET}
    />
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
