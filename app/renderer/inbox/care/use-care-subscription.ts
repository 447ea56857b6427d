import { useQuery, useQueryClient } from '@tanstack/react-query'
import { invalidateCoalesced } from '@/foundation/cache/invalidate-coalesced'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { ignoreZeroDate } from '@/foundation/format/dates'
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
    if (!event?.conversationId || event.conversationId === conversationId) void invalidateCoalesced(cache, queryKey)
  })
  return useQuery({
    queryKey,
    queryFn: async () => {
      const response = await http.get<{ subscription?: CareSubscription | null } | undefined>(
        subscriptionPath(conversationId),
      )
      const stored = response?.subscription
      if (!stored) return null
      const { currentStepIndex, nextRunAt } = stored
      return {
        ...withoutNulls(stored),
        currentStepIndex: currentStepIndex ?? 0,
        nextRunAt: ignoreZeroDate(nextRunAt),
      }
    },
  })
}

export function useCareSubscriptionChanges(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  const writes = subscriptionKey(conversationId)
  const invalidates = [writes]
  const path = () => subscriptionPath(conversationId)
  return {
    attach: useAppMutation({
      mutationKey: ['attach-care', conversationId],
      mutationFn: (campaignId: string, { http }) => http.post(path(), { campaignId }),
      writes,
      invalidates,
      successToast: t('care.toast.attached'),
      errorToast: t('care.toast.attachFailed'),
    }),
    toggle: useAppMutation({
      mutationKey: ['toggle-care', conversationId],
      mutationFn: (isEnabled: boolean, { http }) =>
        http.patch<{ subscription?: CareSubscription } | undefined>(path(), { isEnabled }),
      writes,
      invalidates,
      successToast: (response) => t(response?.subscription?.isEnabled ? 'care.toast.resumed' : 'care.toast.paused'),
      errorToast: t('care.toast.toggleFailed'),
    }),
    detach: useAppMutation({
      mutationKey: ['detach-care', conversationId],
      mutationFn: (_, { http }) => http.delete(path()),
      writes,
      invalidates,
      successToast: t('care.toast.detached'),
      errorToast: t('care.toast.detachFailed'),
    }),
  }
}

function subscriptionPath(conversationId: string): string {
  return `/v1/customer-inbox/conversations/${pathSegment(conversationId)}/care-subscription`
}
