import { useQuery } from '@tanstack/react-query'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useChange } from '@/foundation/data/use-change'
import { filledRows, withoutNulls } from '@/foundation/data/without-nulls'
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

const CAMPAIGNS_PATH = '/v1/customer-care/campaigns'
const CAMPAIGNS_KEY = ['care-campaigns']
/** Also of each campaign by itself, whose keys lie below. */
const CAMPAIGNS = [CAMPAIGNS_KEY]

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
