import { Check } from 'lucide-react'
import { useState } from 'react'
import { Field, TextField } from '@/foundation/form/fields'
import { formatVnd } from '@/foundation/format/money'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { OrderForm } from '../order-form'
import { PaymentClosedNotice } from '../payment-closed-notice'
import type { BillingPeriod } from '../payment-order'
import { PaymentOrderDialog } from '../payment-order-dialog'
import { isPaidPlan, planPrice } from '../plan-price'
import { isPaymentClosed, useBillingConfig } from '../use-billing-config'
import { type BillingPlan, useBillingPlans } from '../use-billing-plans'
import { useOrdering } from '../use-ordering'
import { PeriodSwitch } from './period-switch'

interface WorkspacePurchaseDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Called when the order has been paid. */
  onSuccess: () => void
}

const MAX_NAME_LENGTH = 50

/** Orders an additional workspace. A reopened dialog still shows the previous input. */
export function WorkspacePurchaseDialog({ open, onOpenChange, onSuccess }: WorkspacePurchaseDialogProps) {
  const { t } = useTexts('billing')
  const { data: config } = useBillingConfig()
  const { data: plans = [] } = useBillingPlans()
  const [name, setName] = useState('')
  const [code, setCode] = useState('pro')
  const [period, setPeriod] = useState<BillingPeriod>('monthly')
  const { order, isOrdering, error, setError, payment } = useOrdering({
    errorText: t('workspacePurchase.createFailed'),
    onOrdered: () => onOpenChange(false),
  })
  useUnsavedWarning(open && name !== '', { keepsValuesOnClose: true })
  const offered = plans.some(isPaidPlan) ? plans.filter(isPaidPlan) : plans
  const plan = offered.find((one) => one.code === code) ?? offered[0]

  function submit() {
    const workspace_name = name.trim()
    if (!workspace_name) return setError(t('workspacePurchase.nameRequired'))
    if (!plan) return setError(t('workspacePurchase.planRequired'))
    void order({ type: 'workspace_purchase', workspace_name, plan_code: plan.code, period })
  }

  return (
    <>
      <TitledDialog
        open={open}
        onOpenChange={onOpenChange}
        saving={isOrdering}
        title={t('workspacePurchase.title')}
        description={t('workspacePurchase.description')}
      >
        {isPaymentClosed(config) ? (
          <PaymentClosedNotice />
        ) : (
          <OrderForm
            error={error}
            label={t('workspacePurchase.payAndCreate')}
            isOrdering={isOrdering}
            disabled={!name.trim()}
            onSubmit={submit}
            onCancel={() => onOpenChange(false)}
          >
            <TextField
              label={t('workspacePurchase.nameLabel')}
              value={name}
              onChange={setName}
              maxLength={MAX_NAME_LENGTH}
              placeholder="Ví dụ: TechOps Team, AI Studio..."
            />
            <Field group label={t('workspacePurchase.periodLabel')}>
              {() => <PeriodSwitch value={period} onChange={setPeriod} />}
            </Field>
            <Field group label={t('workspacePurchase.selectPlan')}>
              {() => (
                <ul className="flex max-h-56 flex-col gap-1 overflow-y-auto">
                  {offered.map((one) => (
                    <PlanChoice
                      key={one.code}
                      plan={one}
                      period={period}
                      isChosen={one.code === code}
                      onChoose={() => setCode(one.code)}
                    />
                  ))}
                </ul>
              )}
            </Field>
            <p className="flex items-baseline justify-between gap-4 border-border border-t pt-3 text-sm">
              {t('workspacePurchase.totalPayment')}
              <strong className="font-semibold text-lg tabular-nums">
                {formatVnd(plan ? planPrice(plan, period) : 0)}
              </strong>
            </p>
          </OrderForm>
        )}
      </TitledDialog>
      <PaymentOrderDialog {...payment} config={config} onSuccess={onSuccess} />
    </>
  )
}

interface PlanChoiceProps {
  plan: BillingPlan
  period: BillingPeriod
  isChosen: boolean
  onChoose: () => void
}

function PlanChoice({ plan, period, isChosen, onChoose }: PlanChoiceProps) {
  const { t } = useTexts('billing')
  return (
    <li>
      <button
        type="button"
        aria-pressed={isChosen}
        onClick={onChoose}
        className={cn(
          'flex w-full items-center justify-between gap-4 rounded-md border border-border px-3 py-2 text-left text-sm transition-colors',
          isChosen ? 'border-primary bg-brand-muted' : 'hover:bg-muted',
        )}
      >
        <span className="min-w-0">
          <span className="flex items-center gap-1.5 font-medium">
            {plan.name}
            {isChosen && <Check aria-hidden className="size-4 text-brand" />}
          </span>
          <span className="block text-muted-foreground text-xs">
            {plan.max_members} thành viên • {plan.max_agents} agent
          </span>
        </span>
        <span className="shrink-0 tabular-nums">
          {formatVnd(planPrice(plan, period))}/{t(period === 'yearly' ? 'period.year' : 'period.month')}
        </span>
      </button>
    </li>
  )
}
