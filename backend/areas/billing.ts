import type { BillingPlan } from '@/admin/billing/use-billing-plans'
import type { Subscription } from '@/admin/billing/use-subscription'
import { defineArea, type Workspace } from '../area'

const MICRO = 1_000_000

/** What the workspace pays for: its plan, and the wallet that AI calls are charged to. */
export const billing = defineArea({
  name: 'billing',
  seed: (workspace: Workspace) => {
    const isFirst = workspace.slug === 'lotus-coffee'
    const subscription: Subscription | null = { plan_code: isFirst ? 'business' : 'free' }
    return {
      subscription,
      plans: PLANS,
      wallet: {
        tenant_id: workspace.id,
        balance_micro_vnd: (isFirst ? 4_285_400 : 150_000) * MICRO,
        held_micro_vnd: (isFirst ? 35_400 : 0) * MICRO,
        daily_budget_micro_vnd: (isFirst ? 500_000 : 0) * MICRO,
        daily_spent_micro_vnd: (isFirst ? 182_350 : 4_200) * MICRO,
      },
    }
  },
  reads: {
    'workspace.wallet.get': ({ state }) => state.wallet,
  },
  routes: {
    'GET /v1/billing/subscription': ({ state }) => ({ subscription: state.subscription }),
    'GET /v1/billing/plans': ({ state }) => ({ plans: state.plans }),
  },
})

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
