import { useBillingPlans } from '@/admin/billing/use-billing-plans'
import { useSubscription } from '@/admin/billing/use-subscription'
import { useTexts } from '@/foundation/texts/use-texts'

/** The name of the workspace's plan, or why there is none to show. */
export function PlanName() {
  const { t } = useTexts('shell')
  const subscription = useSubscription()
  const plans = useBillingPlans()
  if (subscription.isPending || plans.isPending) return t('menu.planLoading')
  if (subscription.isError || plans.isLoadingError) return t('menu.planFailed')
  const code = subscription.data?.plan_code
  return plans.data?.find((plan) => plan.code === code)?.name ?? t('menu.noPlan')
}
