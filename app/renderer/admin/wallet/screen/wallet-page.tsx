import { CircleAlert, Info, Plus, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { PaymentOrdersHistory, SHOWN_ORDERS } from '@/admin/billing/payment-orders-history'
import { useDesktopPayment } from '@/admin/billing/use-desktop-payment'
import { usePaymentOrders } from '@/admin/billing/use-payment-orders'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { LoadFailure } from '@/foundation/ui/data-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useWorkspaceAiCatalog } from '../use-workspace-ai-catalog'
import { useWalletLedger, useWorkspaceWallet } from '../use-workspace-wallet'
import { AiModelsTab } from './ai-models-tab'
import { LEDGER_PAGE, LedgerTab } from './ledger-tab'
import { WalletFigures } from './wallet-figures'
import { WalletTopupDialog } from './wallet-topup-dialog'

/** The workspace's AI balance, its spending and its models. */
export function WalletPage() {
  const { t } = useTexts('billing')
  const tenantId = useAuthStore((state) => state.tenantId)
  const { canSpend } = useRights()
  const { query: walletQuery, wallet, setBudget } = useWorkspaceWallet(tenantId)
  const catalog = useWorkspaceAiCatalog(tenantId)
  const [ledgerPage, setLedgerPage] = useState(0)
  const ledger = useWalletLedger(tenantId, LEDGER_PAGE, ledgerPage * LEDGER_PAGE)
  const topup = useTopup()
  usePaymentOrders(SHOWN_ORDERS)
  const balance = wallet?.balance_micro_vnd ?? 0

  function refresh() {
    void walletQuery.refetch()
    void ledger.refetch()
    void catalog.query.refetch()
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('wallet.title')}
        description={t('wallet.description')}
        actions={
          <>
            <RefreshButton refreshing={walletQuery.isFetching || catalog.query.isFetching} />
            {topup.isAllowed && (
              <Button type="button" onClick={topup.start}>
                <Plus />
                {t('wallet.topupAction')}
              </Button>
            )}
          </>
        }
      />
      {!canSpend && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertDescription>{t('wallet.roleGuard')}</AlertDescription>
        </Alert>
      )}
      {walletQuery.isError && (
        <LoadFailure
          error={walletQuery.error}
          retrying={walletQuery.isFetching}
          onRetry={() => walletQuery.refetch()}
        />
      )}
      {balance < 0 && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertTitle>{t('wallet.negativeBalanceWarning')}</AlertTitle>
          <AlertDescription>{t('wallet.negativeBalanceNotice')}</AlertDescription>
        </Alert>
      )}
      <WalletFigures wallet={wallet} isLoading={walletQuery.isLoading} mayChange={canSpend} setBudget={setBudget} />
      <Alert icon={<Info />}>
        <AlertTitle className="flex flex-wrap items-center gap-2">
          {t('wallet.topupNoticeTitle')}
          <Badge variant="info">{t('wallet.topupBadge')}</Badge>
        </AlertTitle>
        <AlertDescription>{t('wallet.topupNoticeDesc')}</AlertDescription>
      </Alert>
      <Tabs defaultValue="ai-catalog">
        <TabsList>
          <TabsTrigger value="ai-catalog">{t('wallet.tabs.aiCatalog')}</TabsTrigger>
          <TabsTrigger value="ledger">{t('wallet.tabs.ledger')}</TabsTrigger>
          <TabsTrigger value="orders">{t('wallet.tabs.orders')}</TabsTrigger>
        </TabsList>
        <TabsContent value="ai-catalog">
          <AiModelsTab {...catalog} mayChange={canSpend} />
        </TabsContent>
        <TabsContent value="ledger">
          <LedgerTab query={ledger} page={ledgerPage} onPageChange={setLedgerPage} />
        </TabsContent>
        <TabsContent value="orders">
          <PaymentOrdersHistory />
        </TabsContent>
      </Tabs>
      <WalletTopupDialog open={topup.isOpen} onOpenChange={topup.change} onSuccess={refresh} />
    </div>
  )
}

/** The top-up dialog, which the URL parameter `?topup=1` opens as well. */
function useTopup() {
  const { desktop, openOnWeb } = useDesktopPayment()
  const { canManage: isAllowed } = useRights()
  const [search, setSearch] = useSearchParams()
  const [isOpened, setOpened] = useState(false)
  const isInUrl = search.get('topup') === '1'

  return {
    isAllowed,
    isOpen: isAllowed && !desktop && (isOpened || isInUrl),
    start: () => (desktop ? void openOnWeb(`${ROUTES.WALLET}?topup=1`) : setOpened(true)),
    change(open: boolean) {
      setOpened(open)
      if (open || !isInUrl) return
      setSearch(
        (current) => {
          current.delete('topup')
          return current
        },
        { replace: true },
      )
    },
  }
}
