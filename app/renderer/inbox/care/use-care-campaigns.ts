import { useQuery } from '@tanstack/react-query'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows, withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'

/** A series of follow-up messages that the platform sends into the conversations attached to it. */
export interface CareCampaign {
  id: string
  name: string
  description?: string
  /** `stop_on_reply` stops at the customer's first reply; any other type sends every step. */
  campaignType: 'stop_on_reply' | 'continuous'
  /** Only enabled campaigns can be attached. */
  isEnabled: boolean
  steps?: CareCampaignStep[] | null
}

export interface CareCampaignStep {
  stepIndex: number
  /** Counted from the start of the sequence, not from the previous step. */
  delaySeconds: number
  /** `agent_prompt`: the content tells the agent what to write. */
  messageType: 'static' | 'agent_prompt'
  content: string
}

/** The request body for a campaign. If an update omits the description, the stored one is kept. */
export type CareCampaignInput = Omit<CareCampaign, 'id'>

const CAMPAIGNS_PATH = '/v1/customer-care/campaigns'
/** The query keys of the single campaigns begin with this one, so invalidating it refetches them, too. */
const CAMPAIGNS_KEY = ['care-campaigns']

export function useCareCampaigns(enabled = true) {
  const http = useHttp()
  return useQuery({
    queryKey: CAMPAIGNS_KEY,
    queryFn: async () => {
      const response = await http.get<{ campaigns?: CareCampaign[] | null } | undefined>(CAMPAIGNS_PATH)
      return response?.campaigns?.map(normalizeCampaign) ?? []
    },
    enabled,
  })
}

/** `data` is null when the response contains no campaign. */
export function useCareCampaign(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...CAMPAIGNS_KEY, id],
    queryFn: () => loadCampaign(http, id),
  })
}

async function loadCampaign(http: HttpClient, id: string): Promise<CareCampaign | null> {
  const response = await http.get<{ campaign?: CareCampaign | null } | undefined>(campaignPath(id))
  return response?.campaign ? normalizeCampaign(response.campaign) : null
}

/** The server omits empty fields or sends null for them. */
function normalizeCampaign({ steps, ...campaign }: CareCampaign): CareCampaign {
  return {
    ...withoutNulls(campaign),
    name: campaign.name ?? '',
    isEnabled: campaign.isEnabled ?? false,
    steps: normalizeRows(steps, { stepIndex: 0, delaySeconds: 0, messageType: 'static', content: '' }),
  }
}

export function useCreateCareCampaign() {
  const { t } = useTexts('customers')
  return useAppMutation({
    creates: true,
    mutationFn: (input: CareCampaignInput, { http }) =>
      http.post<{ campaign?: CareCampaign } | undefined>(CAMPAIGNS_PATH, input),
    invalidates: [CAMPAIGNS_KEY],
    successToast: t('care.toast.created'),
    errorToast: t('care.toast.createFailed'),
  })
}

/**
 * Fetches the stored campaign before saving and merges the edits into it. The server replaces all steps at once, which
 * would otherwise undo changes of other users.
 */
export function useUpdateCareCampaign() {
  const { t } = useTexts('customers')
  return useAppMutation({
    async mutationFn(
      { id, buildInput }: { id: string; buildInput: (stored: CareCampaign) => CareCampaignInput },
      { http },
    ) {
      const stored = await loadCampaign(http, id)
      if (!stored) throw new Error(t('care.detail.notFoundTitle'))
      await http.put(campaignPath(id), buildInput(stored))
    },
    writes: ({ id }) => ['care-campaign', id],
    invalidates: [CAMPAIGNS_KEY],
    successToast: t('care.toast.updated'),
    errorToast: t('care.toast.updateFailed'),
  })
}

/** `onDeleted` is called before the lists are refetched, so that a screen that shows the campaign can leave first. */
export function useDeleteCareCampaign(onDeleted?: () => void) {
  const { t } = useTexts('customers')
  return useAppMutation({
    mutationFn: async (id: string, { http }) => {
      await http.delete(campaignPath(id))
      onDeleted?.()
    },
    writes: (id) => ['care-campaign', id],
    invalidates: [CAMPAIGNS_KEY],
    successToast: t('care.toast.deleted'),
    errorToast: t('care.toast.deleteFailed'),
  })
}

function campaignPath(id: string): string {
  return `${CAMPAIGNS_PATH}/${pathSegment(id)}`
}
