import { useQuery, useQueryClient } from '@tanstack/react-query'
import { steadyRefresh } from '@/foundation/cache/steady-refresh'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useChange } from '@/foundation/data/use-change'
import { filledRows, withoutNulls } from '@/foundation/data/without-nulls'
import { unlessNever } from '@/foundation/format/dates'
import { useTexts } from '@/foundation/texts/use-texts'

/** A series of follow-up messages that the platform sends into the conversations attached to it. */
export interface CareCampaign {
  id: string
  name: string
  description?: string
  /** `stop_on_reply` ends with the customer's first reply; anything else sends every step. */
  campaignType: 'stop_on_reply' | 'continuous'
  /** Only enabled ones can be attached. */
  isEnabled: boolean
  steps?: CareCampaignStep[] | null
}

export interface CareCampaignStep {
  stepIndex: number
  /** From the start of the sequence, not from the step before. */
  delaySeconds: number
  /** `agent_prompt`: the content tells the agent what to write. */
  messageType: 'static' | 'agent_prompt'
  content: string
}

/** What is sent of a campaign. An update may leave some of it out, which then stays as it is. */
export type CareCampaignInput = Omit<CareCampaign, 'id'>

/** The campaign that a conversation is attached to, and how far it has come. */
export interface CareSubscription {
  campaignName?: string
  /** False while the staff has paused it. */
  isEnabled: boolean
  status: 'active' | 'completed' | 'cancelled_by_reply'
  /** From 0. */
  currentStepIndex: number
  totalSteps?: number
  nextRunAt?: string | null
}

const CAMPAIGNS_PATH = '/v1/customer-care/campaigns'
const CAMPAIGNS_KEY = ['care-campaigns']
/** Also of each campaign by itself, whose keys lie below. */
const CAMPAIGNS = [CAMPAIGNS_KEY]
const subscriptionKey = (conversationId: string) => ['care-subscription', conversationId]

export function useCareCampaigns(enabled = true) {
  const http = useHttp()
  return useQuery({
    queryKey: CAMPAIGNS_KEY,
    queryFn: async () => {
      const answer = await http.get<{ campaigns?: CareCampaign[] | null } | undefined>(CAMPAIGNS_PATH)
      return answer?.campaigns?.map(readCampaign) ?? []
    },
    enabled,
  })
}

/** Null when there is no such campaign. */
export function useCareCampaign(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...CAMPAIGNS_KEY, id],
    queryFn: () => loadCampaign(http, id),
  })
}

async function loadCampaign(http: HttpClient, id: string): Promise<CareCampaign | null> {
  const answer = await http.get<{ campaign?: CareCampaign | null } | undefined>(campaignPath(id))
  return answer?.campaign ? readCampaign(answer.campaign) : null
}

/** The server leaves out what is empty, or says null for it. */
function readCampaign({ steps, ...campaign }: CareCampaign): CareCampaign {
  return {
    ...withoutNulls(campaign),
    name: campaign.name ?? '',
    isEnabled: campaign.isEnabled ?? false,
    steps: filledRows(steps, { stepIndex: 0, delaySeconds: 0, messageType: 'static', content: '' }),
  }
}

export function useCreateCareCampaign() {
  const { t } = useTexts('customers')
  return useChange({
    creates: true,
    send: (input: CareCampaignInput, { http }) =>
      http.post<{ campaign?: CareCampaign } | undefined>(CAMPAIGNS_PATH, input),
    stale: CAMPAIGNS,
    done: t('care.toast.created'),
    failed: t('care.toast.createFailed'),
  })
}

/** The server takes a campaign's messages as a whole. So it is read once more, and keeps what others have changed. */
export function useUpdateCareCampaign() {
  const { t } = useTexts('customers')
  return useChange({
    async send(
      { id, inputOver }: { id: string; inputOver: (stored: CareCampaign) => Partial<CareCampaignInput> },
      { http },
    ) {
      const stored = await loadCampaign(http, id)
      if (!stored) throw new Error(t('care.detail.notFoundTitle'))
      await http.put(campaignPath(id), inputOver(stored))
    },
    writes: ({ id }) => ['care-campaign', id],
    stale: CAMPAIGNS,
    done: t('care.toast.updated'),
    failed: t('care.toast.updateFailed'),
  })
}

/** `onDeleted` is told before the lists are read again: a screen that shows the campaign leaves it then. */
export function useDeleteCareCampaign(onDeleted?: () => void) {
  const { t } = useTexts('customers')
  return useChange({
    send: async (id: string, { http }) => {
      await http.delete(campaignPath(id))
      onDeleted?.()
    },
    writes: (id) => ['care-campaign', id],
    stale: CAMPAIGNS,
    done: t('care.toast.deleted'),
    failed: t('care.toast.deleteFailed'),
  })
}

function campaignPath(id: string): string {
  return `${CAMPAIGNS_PATH}/${pathSegment(id)}`
}

/** The subscription is null while no campaign is attached. */
export function useCareSubscription(conversationId: string) {
  const http = useHttp()
  const cache = useQueryClient()
  const queryKey = subscriptionKey(conversationId)
  // Every message sent moves it on, and a reply may end it.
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
