import { useQuery } from '@tanstack/react-query'
import type { Order } from '@/commerce/orders/use-orders'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-http'
import { fetchAllPages } from '@/foundation/data/fetch-all-pages'
import { normalizeRows, withoutNulls } from '@/foundation/data/normalize-rows'
import { mergeConversationSummaries } from '@/inbox/customers/customer-texts'
import { customerEndpoint, customerKeys } from '@/inbox/customers/use-customers'

/** A conversation of the inbox that is linked to the customer. */
export interface CustomerLinkedConversation {
  id: string
  channelType?: string
  /** The nickname given by the staff. */
  customName?: string
  displayName?: string
  externalChatId?: string
  lastMessagePreview?: string
  /** Any value other than `ai` means that the staff answers. */
  handlingMode?: string
  lastSeenAt?: string
}

/** An order in the customer's history. */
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
  /** In minor currency units, like all amounts of orders. */
  totals_by_currency?: Record<string, number>
  last_order_at?: string
}

/** The latest stored summary of a conversation. */
export interface CustomerConversationSummary {
  conversationId: string
  customName?: string
  displayName?: string
  channelDisplayName?: string
  summary: string
  /** `auto`, `manual`, `agent` or `cron`; newer servers may send other values. */
  summarySource?: string
  summaryGeneratedAt?: string
}

const STALE_TIME = 15_000
const PAGE_SIZE = 50

export function useCustomerConversations(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...customerKeys.all, id, 'conversations'],
    queryFn: () =>
      fetchAllPages(
        async ({ limit, offset }) => {
          const response = await http.get<{ conversations?: CustomerLinkedConversation[] | null } | undefined>(
            `${customerEndpoint(id)}/conversations`,
            { limit: String(limit), offset: String(offset) },
          )
          return { items: normalizeRows(response?.conversations, { id: '' }) }
        },
        (conversation) => conversation.id,
        PAGE_SIZE,
      ),
    staleTime: STALE_TIME,
  })
}

export function useCustomerOrders(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...queryKeys.orders.all, 'of-customer', id],
    queryFn: async (): Promise<CustomerOrders> => {
      const response = await http.get<Partial<CustomerOrders> | undefined>(`${customerEndpoint(id)}/orders`)
      const { orders, summary } = response ?? {}
      return {
        orders: normalizeRows(orders, { id: '', status: '', total: 0 }),
        summary: summary ? withoutNulls(summary) : undefined,
      }
    },
    staleTime: STALE_TIME,
  })
}

/** Never fresh, since assistants may write new summaries at any time. */
export function useCustomerSummaries(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...customerKeys.all, id, 'summaries'],
    queryFn: async () => {
      const summaries = await fetchAllPages(
        async ({ limit, offset }) => {
          const response = await http.get<
            { summaries?: CustomerConversationSummary[] | null; total?: number } | undefined
          >(`${customerEndpoint(id)}/conversation-summaries`, { limit: String(limit), offset: String(offset) })
          return {
            items: normalizeRows(response?.summaries, { conversationId: '', summary: '' }),
            total: response?.total,
          }
        },
        // The response may contain several summaries of one conversation.
        ({ conversationId, summaryGeneratedAt }) => `${conversationId} ${summaryGeneratedAt}`,
        PAGE_SIZE,
      )
      return mergeConversationSummaries([summaries]).filter(({ conversationId }) => conversationId)
    },
    staleTime: 0,
  })
}
