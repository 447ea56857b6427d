import { useQuery } from '@tanstack/react-query'
import type { Order } from '@/commerce/orders/use-orders'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-http'
import { loadAll } from '@/foundation/data/load-all'
import { filledRows, withoutNulls } from '@/foundation/data/without-nulls'
import { mergeConversationSummaries } from '@/inbox/customers/customer-texts'
import { customerEndpoint, customerKeys } from '@/inbox/customers/use-customers'

/** A conversation of the inbox in which the customer wrote. */
export interface CustomerLinkedConversation {
  id: string
  channelType?: string
  /** The nickname that the staff gave it. */
  customName?: string
  displayName?: string
  externalChatId?: string
  lastMessagePreview?: string
  /** Anything but `ai` is the staff. */
  handlingMode?: string
  lastSeenAt?: string
}

/** What the history of a customer shows of an order. */
export interface CustomerOrder extends Partial<Pick<Order, 'created_at' | 'items' | 'currency'>> {
  id: string
  status: string
  total: number
}

export interface CustomerOrders {
  orders: CustomerOrder[]
  summary?: CustomerOrderSummary
}

interface CustomerOrderSummary {
  order_count?: number
  /** In minor units, as everywhere in orders. */
  totals_by_currency?: Record<string, number>
  last_order_at?: string
}

/** The latest summary that was stored for a conversation. */
export interface CustomerConversationSummary {
  conversationId: string
  customName?: string
  displayName?: string
  channelDisplayName?: string
  summary: string
  /** `auto`, `manual`, `agent` or `cron`; newer servers may know others. */
  summarySource?: string
  summaryGeneratedAt?: string
}

const STALE_TIME = 15_000
const AT_ONCE = 50

export function useCustomerConversations(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...customerKeys.all, id, 'conversations'],
    queryFn: () =>
      loadAll(
        async ({ limit, offset }) => {
          const answer = await http.get<{ conversations?: CustomerLinkedConversation[] | null } | undefined>(
            `${customerEndpoint(id)}/conversations`,
            { limit: String(limit), offset: String(offset) },
          )
          return { items: filledRows(answer?.conversations, { id: '' }) }
        },
        (conversation) => conversation.id,
        AT_ONCE,
      ),
    staleTime: STALE_TIME,
  })
}

export function useCustomerOrders(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...queryKeys.orders.all, 'of-customer', id],
    queryFn: async (): Promise<CustomerOrders> => {
      const answer = await http.get<Partial<CustomerOrders> | undefined>(`${customerEndpoint(id)}/orders`)
      const { orders, summary } = answer ?? {}
      return {
        orders: filledRows(orders, { id: '', status: '', total: 0 }),
        summary: summary ? withoutNulls(summary) : undefined,
      }
    },
    staleTime: STALE_TIME,
  })
}

/** Assistants write them at any time, so they are never fresh. */
export function useCustomerSummaries(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...customerKeys.all, id, 'summaries'],
    queryFn: async () => {
      const summaries = await loadAll(
        async ({ limit, offset }) => {
          const answer = await http.get<
            { summaries?: CustomerConversationSummary[] | null; total?: number } | undefined
          >(`${customerEndpoint(id)}/conversation-summaries`, { limit: String(limit), offset: String(offset) })
          return {
            items: filledRows(answer?.summaries, { conversationId: '', summary: '' }),
            total: answer?.total,
          }
        },
        // A conversation may come with an older summary, too.
        ({ conversationId, summaryGeneratedAt }) => `${conversationId} ${summaryGeneratedAt}`,
        AT_ONCE,
      )
      return mergeConversationSummaries([summaries]).filter(({ conversationId }) => conversationId)
    },
    staleTime: 0,
  })
}
