import type { UseQueryResult } from '@tanstack/react-query'
import { Check, CreditCard } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { formatVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageSkeleton } from '@/foundation/ui/skeleton'
import type { BillingPeriod } from '../payment-order'
import { isPaidPlan, planPrice } from '../plan-price'
import type { BillingPlan } from '../use-billing-plans'
import { PeriodSwitch } from './period-switch'

interface PlansTabProps {
  query: UseQueryResult<BillingPlan[]>
  currentCode: string | undefined
  period: BillingPeriod
  onPeriodChange: (period: BillingPeriod) => void
  mayOrder: boolean
  onOrder: (plan: BillingPlan) => void
}

export function PlansTab({ query, period, onPeriodChange, ...card }: PlansTabProps) {
  const { t } = useTexts('billing')
  return (
    <div className="flex flex-col gap-5">
      <PeriodSwitch value={period} onChange={onPeriodChange} yearlyBadge="-20%" />
      <DataState
        query={query}
        skeleton={<PageSkeleton />}
        isEmpty={(plans) => plans.length === 0}
        empty={<EmptyState icon={CreditCard} title={t('plans.emptyTitle')} description={t('plans.emptyDesc')} />}
      >
        {(plans) => (
          <ul className="grid gap-4 lg:grid-cols-3">
            {plans.map((plan) => (
              <PlanCard key={plan.code} plan={plan} period={period} {...card} />
            ))}
          </ul>
        )}
      </DataState>
    </div>
  )
}

type PlanCardProps = Pick<PlansTabProps, 'currentCode' | 'period' | 'mayOrder' | 'onOrder'> & { plan: BillingPlan }

function PlanCard({ plan, currentCode, period, mayOrder, onOrder }: PlanCardProps) {
  const { t } = useTexts('billing')
  const isCurrent = plan.code === currentCode
  const isPaid = isPaidPlan(plan)
  const id = useId()
  return (
    <li
      className={cn(
        'flex min-w-0 flex-col gap-4 rounded-lg border border-border bg-surface p-5',
        isCurrent && 'border-primary ring-1 ring-primary',
      )}
    >
      <div>
        <h3 className="flex items-center justify-between gap-2 font-semibold text-lg">
          <span id={id} className="wrap-anywhere">
            {plan.name}
          </span>
          {isCurrent && <Badge>{t('plans.currentBadge')}</Badge>}
        </h3>
        <p className="text-muted-foreground text-sm">{t(isPaid ? 'plans.paidDescription' : 'plans.freeDescription')}</p>
      </div>
      <p className="flex flex-wrap items-baseline gap-x-1 whitespace-nowrap">
        <strong className="font-semibold text-2xl tabular-nums">{formatVnd(planPrice(plan, period))}</strong>
        <span className="text-muted-foreground text-sm">
          /{t(period === 'yearly' ? 'period.year' : 'period.month')}
        </span>
      </p>
      <ul className="flex flex-col gap-1.5 text-sm">
        {plan.max_members !== undefined && <Feature count={plan.max_members}>{t('plans.featureMembers')}</Feature>}
        {plan.max_agents !== undefined && <Feature count={plan.max_agents}>{t('plans.featureAgents')}</Feature>}
        {plan.code.toLowerCase() === 'free' && <Feature>{t('plans.featureFreeTrial')}</Feature>}
      </ul>
      <Button
        type="button"
        variant={isPaid && !isCurrent ? 'default' : 'outline'}
        className="mt-auto"
        aria-describedby={id}
        disabled={!isPaid || !mayOrder}
        onClick={() => onOrder(plan)}
      >
        {t(isPaid ? (isCurrent ? 'plans.renewAction' : 'plans.upgradeAction') : 'plans.defaultFree')}
      </Button>
    </li>
  )
}

function Feature({ count, children }: { count?: number; children: ReactNode }) {
  return (
    <li className="flex items-start gap-2">
      <Check aria-hidden className="mt-0.5 size-4 shrink-0 text-success" />
      <span>
        {count !== undefined && (
          <strong className="font-semibold">
            <Count value={count} />{' '}
          </strong>
        )}
        {children}
      </span>
    </li>
  )
}
