import { useQuery, useQueryClient } from '@tanstack/react-query'
import { steadyRefresh } from '@/foundation/cache/steady-refresh'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useChange } from '@/foundation/data/use-change'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { unlessNever } from '@/foundation/format/dates'
import { useTexts } from '@/foundation/texts/use-texts'

/** The care campaign attached to a conversation, and its progress. */
export interface CareSubscription {
  campaignName?: string
  /** False while the staff has paused it. */
  isEnabled: boolean
  status: 'active' | 'completed' | 'cancelled_by_reply'
  /** Zero-based. */
  currentStepIndex: number
  totalSteps?: number
  nextRunAt?: string | null
}

const subscriptionKey = (conversationId: string) => ['care-subscription', conversationId]

/** `data` is null while no campaign is attached. */
export function useCareSubscription(conversationId: string) {
  const http = useHttp()
  const cache = useQueryClient()
  const queryKey = subscriptionKey(conversationId)
  // Each message that is sent advances the subscription, and a reply may end it.
  useWsEvent(GATEWAY_EVENTS.CUSTOMER_INBOX_UPDATED, (event) => {
    if (!event?.conversationId || event.conversationId === conversationId) void steadyRefresh(cache, queryKey)
  })
  return useQuery({
    queryKey,
    queryFn: async () => {
      const answer = await http.get<{ subscription?: CareSubscription | null } | undefined>(
        subscriptionPath(conversationId),
      )
      const stored = answer?.subscription
      if (!stored) return null
      const { currentStepIndex, nextRunAt } = stored
      return {
        ...withoutNulls(stored),
        currentStepIndex: currentStepIndex ?? 0,
        nextRunAt: unlessNever(nextRunAt),
      }
    },
  })
}

export function useCareSubscriptionChanges(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  const writes = subscriptionKey(conversationId)
  const stale = [writes]
  const path = () => subscriptionPath(conversationId)
  return {
    attach: useChange({
      key: ['attach-care', conversationId],
      send: (campaignId: string, { http }) => http.post(path(), { campaignId }),
      writes,
      stale,
      done: t('care.toast.attached'),
      failed: t('care.toast.attachFailed'),
    }),
    toggle: useChange({
      key: ['toggle-care', conversationId],
      send: (isEnabled: boolean, { http }) =>
        http.patch<{ subscription?: CareSubscription } | undefined>(path(), { isEnabled }),
      writes,
      stale,
      done: (answer) => t(answer?.subscription?.isEnabled ? 'care.toast.resumed' : 'care.toast.paused'),
      failed: t('care.toast.toggleFailed'),
    }),
    detach: useChange({
      key: ['detach-care', conversationId],
      send: (_, { http }) => http.delete(path()),
      writes,
      stale,
      done: t('care.toast.detached'),
      failed: t('care.toast.detachFailed'),
    }),
  }
}

function subscriptionPath(conversationId: string): string {
  return `/v1/customer-inbox/conversations/${pathSegment(conversationId)}/care-subscription`
}
