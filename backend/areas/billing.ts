import { randomUUID } from 'node:crypto'
import type { BillingPeriod, PaymentOrder } from '@/admin/billing/payment-order'
import { planPrice } from '@/admin/billing/plan-price'
import type { BillingConfig } from '@/admin/billing/use-billing-config'
import type { BillingPlan } from '@/admin/billing/use-billing-plans'
import type { Subscription } from '@/admin/billing/use-subscription'
import type { WorkspaceWallet } from '@/admin/wallet/use-wallet'
import type { WorkspaceAiCatalog } from '@/admin/wallet/use-workspace-ai-catalog'
import type { WalletLedgerEntry } from '@/admin/wallet/use-workspace-wallet'
import { slugify } from '@/foundation/format/slugs'
import { allow, byId, type Call, defineArea, notFound, pageOf, RequestError, type Workspace } from '../area'
import { AI_CATALOG, sampleLedger, samplePayments } from '../samples/billing'
import { qrPicture } from '../samples/qr-picture'
import { sumOf, usage, usedToday } from './usage'

const MICRO = 1_000_000
const MINUTE = 60_000
/** Payments are simulated: they succeed this many milliseconds after their creation. */
const PAID_AFTER = 10_000

/** A purchased workspace belongs to the buyer, even if another member opens the billing page first. */
type StoredPayment = PaymentOrder & { buyer_id?: string }

interface BillingState {
  config: BillingConfig
  subscription: Subscription | null
  plans: BillingPlan[]
  /** Newest first. */
  payments: StoredPayment[]
  wallet: Omit<WorkspaceWallet, 'currency' | 'daily_spent_micro_vnd'>
  ledger: WalletLedgerEntry[]
  catalog: WorkspaceAiCatalog
}

/** The plan and the payments of the workspace, and the wallet that AI calls are charged to. */
export const billing = defineArea<BillingState>({
  name: 'billing',
  seed: (workspace: Workspace) => {
    const isFirst = workspace.slug === 'lotus-coffee'
    return {
      config: {
        enabled: true,
        test_mode: true,
        minimum_topup_vnd: 10_000,
        bank_name: 'Ngân hàng Thử Nghiệm',
        bank_account: '0011002233445',
        account_name: 'Tavelmir',
      },
      subscription: { plan_code: workspace.plan ?? (isFirst ? 'business' : 'free') },
      plans: PLANS,
      payments: isFirst ? samplePayments() : [],
      wallet: {
        tenant_id: workspace.id,
        balance_micro_vnd: (isFirst ? 4_285_400 : 50_000) * MICRO,
        held_micro_vnd: (isFirst ? 35_400 : 0) * MICRO,
        daily_budget_micro_vnd: (isFirst ? 500_000 : 0) * MICRO,
      },
      ledger: isFirst ? sampleLedger() : [],
      catalog: { ...AI_CATALOG },
    }
  },
  reads: {
    'workspace.wallet.get': (call) => ({
      ...call.state.wallet,
      balance_micro_vnd: chargesOf(call).reduce(
        (balance, { delta_micro_vnd }) => balance + delta_micro_vnd,
        call.state.wallet.balance_micro_vnd,
      ),
      daily_spent_micro_vnd: Math.round((usedToday(call).cost_local ?? 0) * MICRO),
    }),
    'workspace.wallet.ledger': (call) => {
      const { limit = 20, offset = 0 } = call.params
      const entries = [...chargesOf(call), ...call.state.ledger].sort((a, b) =>
        b.created_at.localeCompare(a.created_at),
      )
      return { entries: entries.slice(offset, offset + limit), total: entries.length }
    },
    'workspace.ai.catalog': ({ state }) => state.catalog,
  },
  writes: {
    'workspace.wallet.budget.set': allow('admin', ({ state, params }) => {
      if (!Number.isSafeInteger(params.daily_budget_micro_vnd) || params.daily_budget_micro_vnd < 0)
        throw new RequestError('INVALID_REQUEST', 'The budget is a whole number of micro-đồng')
      state.wallet.daily_budget_micro_vnd = params.daily_budget_micro_vnd
    }),
    'workspace.ai.select': allow('admin', ({ state, params }) => {
      if (!state.catalog.combos.some(({ id }) => id === params.combo_id)) throw notFound('AI model')
      state.catalog.selected_combo_id = params.combo_id
    }),
  },
  routes: {
    'GET /v1/billing/config': ({ state }) => state.config,
    'GET /v1/billing/subscription': ({ state }) => ({ subscription: state.subscription }),
    'GET /v1/billing/plans': ({ state }) => ({ plans: state.plans }),
    'GET /v1/billing/orders': (call) => {
      const { state, query } = call
      for (const payment of state.payments) updateStatus(call, payment)
      return { orders: pageOf(state.payments, query) }
    },
    'POST /v1/billing/orders': allow('admin', ({ state, params, user }) => {
      const payment = {
        id: randomUUID(),
        buyer_id: user.id,
        status: 'pending',
        code: `TVM${Math.floor(100_000 + Math.random() * 900_000)}`,
        type: params.type,
        workspace_name: params.workspace_name,
        ...amountOf(state, params),
        created_at: new Date().toISOString(),
        expires_at: new Date(Date.now() + 15 * MINUTE).toISOString(),
      } as StoredPayment
      state.payments.unshift(payment)
      return { order: payment, qr_url: QR_URL }
    }),
    'GET /v1/billing/orders/:id': (call) => {
      const payment = byId(call.state.payments, call.path.id, 'Payment order')
      updateStatus(call, payment)
      return { order: payment, qr_url: QR_URL }
    },
  },
})

/** The charges for all runs since the backend started. */
function chargesOf({ stateOf }: Call<BillingState>): WalletLedgerEntry[] {
  return stateOf(usage).rows.map((row, index) => {
    const cost = Math.round(sumOf([row]).cost_local * MICRO)
    return {
      id: `${row.time}-${index}`,
      created_at: new Date(row.time).toISOString(),
      reason: 'Phí dịch vụ AI',
      delta_micro_vnd: -cost,
      call: {
        name: row.model,
        prompt_tokens: row.input_tokens,
        completion_tokens: row.output_tokens,
        sale_cost_micro_vnd: cost,
      },
    }
  })
}

const QR_URL = `data:image/png;base64,${qrPicture()}`

function amountOf({ plans, config }: BillingState, params: Record<string, unknown>) {
  if (params.type === 'wallet_topup') {
    const amount_vnd = Number(params.amount_vnd)
    if (!Number.isInteger(amount_vnd) || amount_vnd < (config.minimum_topup_vnd ?? 0))
      throw new RequestError('INVALID_REQUEST', 'The amount is too small')
    return { amount_vnd }
  }
  const plan = plans.find(({ code }) => code === params.plan_code)
  if (!plan) throw notFound('Plan')
  return { plan_code: plan.code, plan_name: plan.name, amount_vnd: planPrice(plan, params.period as BillingPeriod) }
}

/** Updates the status of a pending payment: it expires, or is paid in test mode after some seconds. */
function updateStatus(call: Call<BillingState>, payment: StoredPayment) {
  const { state } = call
  if (payment.status !== 'pending') return
  if (Date.parse(payment.expires_at) < Date.now()) payment.status = 'expired'
  else if (state.config.test_mode && Date.parse(payment.created_at) + PAID_AFTER < Date.now())
    completePayment(call, payment)
}

function completePayment({ state, workspaces }: Call<BillingState>, payment: StoredPayment) {
  payment.status = 'fulfilled'
  payment.fulfilled_at = new Date().toISOString()
  if (payment.type === 'subscription') state.subscription = { plan_code: payment.plan_code }
  if (payment.type === 'workspace_purchase') {
    const name = payment.workspace_name || payment.code
    const slug = `${slugify(name)}-${payment.code.toLowerCase()}`
    workspaces.create(name, slug, payment.buyer_id).plan = payment.plan_code
  }
  if (payment.type !== 'wallet_topup') return
  const delta_micro_vnd = payment.amount_vnd * MICRO
  state.wallet.balance_micro_vnd += delta_micro_vnd
  state.ledger.unshift({
    id: randomUUID(),
    created_at: payment.fulfilled_at,
    delta_micro_vnd,
    reason: `Nạp tiền ${payment.code}`,
  })
}

const PLANS: BillingPlan[] = [
  { code: 'free', name: 'Free', monthly_price_vnd: 0, max_members: 2, max_agents: 1 },
  {
    code: 'pro',
    name: 'Pro',
    monthly_price_vnd: 490_000,
    yearly_price_vnd: 4_900_000,
    max_members: 10,
    max_agents: 10,
  },
  { code: 'business', name: 'Business', monthly_price_vnd: 1_990_000, max_members: 50, max_agents: 40 },
]
