import { Wallet } from 'lucide-react'
import { Link } from 'react-router'
import { useCreditBalance } from '@/admin/wallet/use-credit-balance'
import { formatMicroVnd } from '@/foundation/format/money'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { SidebarTooltip } from './sidebar-tooltip'

/** The credit balance at the bottom of the sidebar. */
export function CreditBalance({ collapsed }: { collapsed?: boolean }) {
  const { t } = useTexts('shell')
  const { data: balance } = useCreditBalance()
  // A placeholder keeps the row's height while the balance loads, so that the entries above don't move.
  const amount = balance === undefined ? '—' : formatMicroVnd(balance)
  const isSpent = balance !== undefined && balance <= 0

  const line = (
    <Link
      to={ROUTES.WALLET}
      title={collapsed ? undefined : t('frame.balanceHint')}
      className={cn(
        'flex h-8 items-center pointer-coarse:h-11 gap-2.5 rounded-md text-sm transition-colors hover:bg-muted',
        collapsed ? 'px-3' : 'px-2',
      )}
    >
      <Wallet
        aria-hidden
        strokeWidth={1.75}
        className={cn('size-4 shrink-0', isSpent ? 'text-danger' : 'text-muted-foreground')}
      />
      <span className={cn('flex min-w-0 flex-1 items-baseline justify-between gap-2', collapsed && 'sr-only')}>
        {/* The larger text of touch screens leaves no room for a label. The wallet icon is enough there. */}
        <span className="truncate text-muted-foreground pointer-coarse:sr-only">{t('frame.balance')}</span>
        <span className={cn('whitespace-nowrap font-medium tabular-nums', isSpent && 'text-danger')}>{amount}</span>
      </span>
    </Link>
  )
  return (
    <div className={cn('shrink-0 border-border border-t py-2', collapsed ? 'px-2' : 'px-2.5')}>
      {collapsed ? <SidebarTooltip text={`${amount} · ${t('frame.balanceHint')}`}>{line}</SidebarTooltip> : line}
    </div>
  )
}
