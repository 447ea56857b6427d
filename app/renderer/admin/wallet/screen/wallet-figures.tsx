import type { AppMutation } from '@/foundation/data/use-app-mutation'
import { formatMicroVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { StatCard } from '@/foundation/ui/stat-card'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { WorkspaceWallet } from '../use-wallet'
import { BudgetDialog } from './budget-dialog'

interface WalletFiguresProps {
  /** Undefined until it is loaded: an unknown budget must neither be shown as "Unlimited" nor be overwritten. */
  wallet: WorkspaceWallet | undefined
  isLoading: boolean
  mayChange: boolean
  setBudget: AppMutation<number, unknown>
}

export function WalletFigures({ wallet, isLoading, mayChange, setBudget }: WalletFiguresProps) {
  const { t } = useTexts('billing')
  const budgeting = useDialog()
  const isOverdrawn = !!wallet && wallet.balance_micro_vnd < 0
  const tone = isOverdrawn ? 'text-danger' : undefined
  const format = (show: (known: WorkspaceWallet) => string) => (wallet ? show(wallet) : isLoading ? '...' : '—')
  return (
    <div className="grid gap-4 md:grid-cols-2 lg:grid-cols-3 md:max-lg:*:last:col-span-2">
      <StatCard
        label={t('wallet.balanceTitle')}
        value={<span className={tone}>{format((known) => formatMicroVnd(known.balance_micro_vnd))}</span>}
        sub={<span className={tone}>{t(isOverdrawn ? 'wallet.negativeBalanceWarning' : 'wallet.balanceDesc')}</span>}
      />
      <StatCard
        label={t('wallet.dailySpent')}
        value={format((known) => formatMicroVnd(known.daily_spent_micro_vnd))}
        sub={t('wallet.dailySpentDesc')}
      />
      <StatCard
        label={t('wallet.dailyBudget')}
        value={format(({ daily_budget_micro_vnd: budget }) =>
          budget > 0 ? formatMicroVnd(budget) : t('wallet.unlimited'),
        )}
        sub={t('wallet.budgetTimezoneNotice')}
        action={
          mayChange && (
            <Button type="button" variant="outline" size="sm" disabled={!wallet} onClick={() => budgeting.open(true)}>
              {t('wallet.setBudget')}
            </Button>
          )
        }
      />
      {wallet && (
        <BudgetDialog
          key={budgeting.opening}
          {...budgeting.dialog}
          budget={wallet.daily_budget_micro_vnd}
          setBudget={setBudget}
        />
      )}
    </div>
  )
}
