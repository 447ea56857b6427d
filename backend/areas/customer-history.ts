import { type Call, defineArea } from '../area'
import { addCustomer, customers } from './customers'
import { conversationRow, inbox, linkCustomer } from './inbox'
import { orders } from './orders'

/** The conversations and orders of customers. */
export const customerHistory = defineArea<null>({
  name: 'customer-history',
  seed: () => null,
  routes: {
    'POST /v1/customers': (call) => {
      const { conversation_id, ...input } = call.params
      const customer = addCustomer(call.stateOf(customers), input)
      if (conversation_id) linkCustomer(call, String(conversation_id), customer.id)
      return { customer }
    },
    'GET /v1/customers/:id/conversations': (call) => ({
      conversations: conversationsOf(call).map((row) => ({
        id: row.id,
        channelType: row.channel_type,
        customName: row.custom_name,
        displayName: row.display_name,
        externalChatId: row.external_chat_id,
        lastMessagePreview: row.last_message_preview,
        handlingMode: row.handling_mode,
        lastSeenAt: row.last_seen_at,
      })),
    }),
    'GET /v1/customers/:id/orders': (call) => {
      const found = call.stateOf(orders).orders.filter(({ customer_id }) => customer_id === call.path.id)
      const totals: Record<string, number> = {}
      for (const { currency, total, status } of found)
        if (status !== 'cancelled') totals[currency] = (totals[currency] ?? 0) + total
      return {
        orders: found,
        summary: { order_count: found.length, totals_by_currency: totals, last_order_at: found[0]?.created_at },
      }
    },
    'GET /v1/customers/:id/conversation-summaries': (call) => {
      const summaries = conversationsOf(call)
        .filter(({ summary }) => summary)
        .map((row) => ({
          conversationId: row.id,
          customName: row.custom_name,
          displayName: row.display_name,
          channelType: row.channel_type,
          channelDisplayName: row.channel_display_name,
          summary: row.summary,
          summarySource: row.summary_source,
          summaryGeneratedAt: row.summary_generated_at,
        }))
      return { summaries, total: summaries.length }
    },
  },
})

function conversationsOf(call: Call<null>) {
  const { conversations } = call.stateOf(inbox)
  return conversations
    .filter(({ customerId }) => customerId === call.path.id)
    .map((conversation) => conversationRow(conversation, call))
}
