import type { ReactNode } from 'react'
import type { Change } from '@/foundation/data/use-change'
import { formatMicroVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { WorkspaceWallet } from '../use-wallet'
import { BudgetDialog } from './budget-dialog'

interface WalletFiguresProps {
  /** Nothing until it could be read: an unknown budget must not read as "Unlimited", nor be saved over. */
  wallet: WorkspaceWallet | undefined
  isLoading: boolean
  mayChange: boolean
  setBudget: Change<number, unknown>
}

export function WalletFigures({ wallet, isLoading, mayChange, setBudget }: WalletFiguresProps) {
  const { t } = useTexts('billing')
  const budgeting = useDialog()
  const isOverdrawn = !!wallet && wallet.balance_micro_vnd < 0
  const figure = (show: (known: WorkspaceWallet) => string) => (wallet ? show(wallet) : isLoading ? '...' : '—')
  return (
    <div className="grid gap-4 md:grid-cols-3">
      <Figure
        title={t('wallet.balanceTitle')}
        value={figure((known) => formatMicroVnd(known.balance_micro_vnd))}
        isAlarming={isOverdrawn}
      >
        {t(isOverdrawn ? 'wallet.negativeBalanceWarning' : 'wallet.balanceDesc')}
      </Figure>
      <Figure title={t('wallet.dailySpent')} value={figure((known) => formatMicroVnd(known.daily_spent_micro_vnd))}>
        {t('wallet.dailySpentDesc')}
      </Figure>
      <Figure
        title={t('wallet.dailyBudget')}
        value={figure(({ daily_budget_micro_vnd: budget }) =>
          budget > 0 ? formatMicroVnd(budget) : t('wallet.unlimited'),
        )}
        action={
          mayChange && (
            <Button type="button" variant="outline" size="sm" disabled={!wallet} onClick={() => budgeting.open(true)}>
              {t('wallet.setBudget')}
            </Button>
          )
        }
      >
        {t('wallet.budgetTimezoneNotice')}
      </Figure>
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

interface FigureProps {
  title: string
  value: string
  isAlarming?: boolean
  action?: ReactNode
  children: ReactNode
}

function Figure({ title, value, isAlarming, action, children }: FigureProps) {
  return (
    <section className="flex min-w-0 flex-col gap-1 rounded-lg border border-border bg-surface px-4 py-3.5">
      <div className="flex min-h-control-sm items-center justify-between gap-2">
        <h2 className="font-medium text-muted-foreground text-sm">{title}</h2>
        {action}
      </div>
      <p className={cn('wrap-anywhere font-semibold text-2xl tabular-nums', isAlarming && 'text-danger')}>{value}</p>
      <p className={cn('text-xs', isAlarming ? 'text-danger' : 'text-muted-foreground')}>{children}</p>
    </section>
  )
}
