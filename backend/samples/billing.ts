import type { PaymentOrder } from '@/admin/billing/payment-order'
import type { WorkspaceAiCatalog } from '@/admin/wallet/use-workspace-ai-catalog'
import type { WalletLedgerEntry } from '@/admin/wallet/use-workspace-wallet'

const MICRO = 1_000_000
const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

const ago = (time: number) => new Date(Date.now() - time).toISOString()

/** Payments of all types and statuses. */
export function samplePayments(): PaymentOrder[] {
  const payment = (age: number, order: Partial<PaymentOrder>): PaymentOrder => ({
    id: `payment-${age}`,
    type: 'wallet_topup',
    status: 'fulfilled',
    code: `TVM${482_000 + age}`,
    amount_vnd: 500_000,
    created_at: ago(age * DAY),
    expires_at: ago(age * DAY - 15 * MINUTE),
    ...order,
  })
  const paid = (age: number) => ({ fulfilled_at: ago(age * DAY - 2 * MINUTE) })
  return [
    payment(3, { ...paid(3), amount_vnd: 2_000_000 }),
    payment(9, {
      type: 'subscription',
      plan_code: 'business',
      plan_name: 'Business',
      amount_vnd: 1_990_000,
      ...paid(9),
    }),
    payment(15, { status: 'expired' }),
    payment(22, { status: 'cancelled', amount_vnd: 100_000 }),
    payment(30, { type: 'workspace_purchase', workspace_name: 'River Books', amount_vnd: 490_000, ...paid(30) }),
    payment(41, { status: 'rejected', amount_vnd: 50_000 }),
    payment(60, { ...paid(60), amount_vnd: 1_000_000 }),
  ]
}

const MODELS = ['Lotus Large', 'Lotus Small', 'River 3']

/** Thirty entries, which is more than one page. */
export function sampleLedger(): WalletLedgerEntry[] {
  return [...Array(30).keys()].map((index): WalletLedgerEntry => {
    const entry = {
      id: `${(0x7c41_9a00 + index * 7919).toString(16)}-ledger`,
      created_at: ago((index + 1) * 47 * MINUTE),
    }
    if (index % 11 === 4) return { ...entry, reason: 'Nạp tiền qua VietQR', delta_micro_vnd: 500_000 * MICRO }
    const cost = (900 + ((index * 7717) % 14_000)) * MICRO + 350_000
    return {
      ...entry,
      reason: index % 9 === 0 ? '' : 'Phí dịch vụ AI',
      delta_micro_vnd: -cost,
      call: {
        name: MODELS[index % MODELS.length],
        prompt_tokens: 1200 + index * 317,
        completion_tokens: 180 + index * 41,
        cache_read_tokens: index % 3 ? 900 + index * 100 : 0,
        thinking_tokens: index % 4 ? 0 : 640,
        sale_cost_micro_vnd: cost,
      },
    }
  })
}

export const AI_CATALOG: WorkspaceAiCatalog = {
  selected_combo_id: 'balanced',
  default_combo_id: 'thrifty',
  combos: [
    {
      id: 'balanced',
      name: 'Cân bằng',
      description: 'Trả lời tốt và nhanh cho phần lớn câu hỏi của khách.',
      input_micro_vnd_per_million: 78_000 * MICRO,
      output_micro_vnd_per_million: 312_000 * MICRO,
      cache_read_micro_vnd_per_million: 7_800 * MICRO,
    },
    {
      id: 'thrifty',
      name: 'Tiết kiệm',
      description: 'Cho câu hỏi ngắn và khối lượng lớn.',
      input_micro_vnd_per_million: 13_000 * MICRO,
      output_micro_vnd_per_million: 52_000 * MICRO,
    },
    {
      id: 'thorough',
      name: 'Chuyên sâu',
      description: 'Suy luận kỹ trước khi trả lời, cho phân tích và lập kế hoạch.',
      input_micro_vnd_per_million: 260_000 * MICRO,
      output_micro_vnd_per_million: 1_300_000 * MICRO,
      thinking_micro_vnd_per_million: 1_300_000 * MICRO,
      cache_read_micro_vnd_per_million: 26_000 * MICRO,
      cache_write_micro_vnd_per_million: 325_000 * MICRO,
    },
  ],
}
