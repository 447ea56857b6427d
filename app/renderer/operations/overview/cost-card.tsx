import { Coins } from 'lucide-react'
import { useWorkspaceWallet } from '@/admin/wallet/use-workspace-wallet'
import { formatMicroVnd } from '@/foundation/format/money'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatCard } from '@/foundation/ui/stat-card'
import type { OverviewData } from './use-overview-data'

export function CostCard({ data: { quota, loading } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const tenantId = useAuthStore((state) => state.tenantId)
  const { wallet } = useWorkspaceWallet(tenantId)
  const isKnownToBeNothing = quota?.costToday === 0
  return (
    <StatCard
      icon={Coins}
      label={t('statCards.cost')}
      value={wallet ? formatMicroVnd(wallet.daily_spent_micro_vnd) : isKnownToBeNothing ? formatMicroVnd(0) : '—'}
      sub={quota && t('statCards.requests', { count: quota.requestsToday ?? 0 })}
      loading={loading}
      to={ROUTES.WALLET}
    />
  )
}
