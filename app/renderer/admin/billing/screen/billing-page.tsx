import { Plus, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { LoadFailure } from '@/foundation/ui/data-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { BillingPeriod } from '../payment-order'
import { PaymentOrdersHistory, SHOWN_ORDERS } from '../payment-orders-history'
import { isPaymentClosed, useBillingConfig } from '../use-billing-config'
import { type BillingPlan, useBillingPlans } from '../use-billing-plans'
import { useDesktopPayment } from '../use-desktop-payment'
import { usePaymentOrders } from '../use-payment-orders'
import { useSubscription } from '../use-subscription'
import { PlansTab } from './plans-tab'
import { SubscriptionDialog } from './subscription-dialog'
import { WorkspacePurchaseDialog } from './workspace-purchase-dialog'

/** The workspace's subscription, the available plans and the payment history. */
export function BillingPage() {
  const { t } = useTexts('billing')
  const { canSpend } = useRights()
  const { data: config } = useBillingConfig()
  const plans = useBillingPlans()
  const subscription = useSubscription()
  usePaymentOrders(SHOWN_ORDERS)
  const { desktop, openOnWeb } = useDesktopPayment()
  const [period, setPeriod] = useState<BillingPeriod>('monthly')
  const ordering = useDialog<BillingPlan>()
  const purchase = useDialog()
  const isClosed = isPaymentClosed(config)

  function refresh() {
    void plans.refetch()
    void subscription.refetch()
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('pageTitle')}
        description={t('pageDescription')}
        actions={
          <>
            <RefreshButton refreshing={plans.isFetching} />
            {canSpend && (
              <Button type="button" onClick={() => (desktop ? openOnWeb(ROUTES.BILLING) : purchase.open(true))}>
                <Plus />
                {t('action.buyWorkspace')}
              </Button>
            )}
          </>
        }
      />
      {isClosed && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertTitle>{t('gatewayNotice.disabledTitle')}</AlertTitle>
          <AlertDescription>{t('gatewayNotice.disabledDesc')}</AlertDescription>
        </Alert>
      )}
      {config?.test_mode && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertDescription>{t('testModeNotice')}</AlertDescription>
        </Alert>
      )}
      <CurrentSubscription query={subscription} />
      <Tabs defaultValue="plans">
        <TabsList>
          <TabsTrigger value="plans">{t('tabs.plans')}</TabsTrigger>
          <TabsTrigger value="history">{t('tabs.ordersHistory')}</TabsTrigger>
        </TabsList>
        <TabsContent value="plans">
          <PlansTab
            query={plans}
            currentCode={subscription.data?.plan_code}
            period={period}
            onPeriodChange={setPeriod}
            mayOrder={canSpend && !isClosed}
            onOrder={(plan) => (desktop ? openOnWeb(ROUTES.BILLING) : ordering.open(plan))}
          />
        </TabsContent>
        <TabsContent value="history">
          <PaymentOrdersHistory />
        </TabsContent>
      </Tabs>
      {ordering.subject && (
        <SubscriptionDialog {...ordering.dialog} plan={ordering.subject} period={period} onSuccess={refresh} />
      )}
      <WorkspacePurchaseDialog {...purchase.dialog} onSuccess={refresh} />
    </div>
  )
}

function CurrentSubscription({ query }: { query: ReturnType<typeof useSubscription> }) {
  const { t } = useTexts('billing')
  const { currentTenantName } = useTenants()
  const planCode = query.data?.plan_code
  return (
    <section className="rounded-lg border border-border bg-surface px-4 py-3">
      <h2 className="text-muted-foreground text-xs">{t('currentSubscription.label')}</h2>
      <p className="flex items-center gap-2 font-semibold text-lg">
        <span className="truncate">{currentTenantName || 'Workspace'}</span>
        {planCode && <Badge className="uppercase">{planCode}</Badge>}
      </p>
      {query.isError && (
        <LoadFailure error={query.error} retrying={query.isFetching} onRetry={query.refetch} className="mt-2" />
      )}
    </section>
  )
}
