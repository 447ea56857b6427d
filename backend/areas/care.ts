import { randomUUID } from 'node:crypto'
import type { CareCampaign, CareCampaignInput } from '@/inbox/care/use-care-campaigns'
import type { CareSubscription } from '@/inbox/care/use-care-subscription'
import { byId, defineArea, notFound, RequestError } from '../area'
import { lotusCampaigns, lotusSubscriptions } from '../samples/care'

export interface CareState {
  campaigns: CareCampaign[]
  /** By conversation id. */
  subscriptions: Map<string, CareSubscription>
}

/** Campaigns of follow-up messages, and the conversations that are subscribed to them. */
export const care = defineArea<CareState>({
  name: 'care',
  seed: ({ slug }) =>
    slug === 'lotus-coffee'
      ? { campaigns: lotusCampaigns(), subscriptions: lotusSubscriptions() }
      : { campaigns: [], subscriptions: new Map() },
  routes: {
    'GET /v1/customer-care/campaigns': ({ state }) => ({ campaigns: state.campaigns }),
    'POST /v1/customer-care/campaigns': ({ state, params }) => {
      const campaign = { ...(params as CareCampaignInput), id: randomUUID() }
      state.campaigns.push(campaign)
      return { campaign }
    },
    'GET /v1/customer-care/campaigns/:id': ({ state, path }) => ({ campaign: campaignOf(state, path.id) }),
    'PUT /v1/customer-care/campaigns/:id': ({ state, path, params }) => {
      const { id, ...changes } = params
      return { campaign: Object.assign(campaignOf(state, path.id), changes) }
    },
    'DELETE /v1/customer-care/campaigns/:id': ({ state, path }) => {
      const campaign = campaignOf(state, path.id)
      state.campaigns = state.campaigns.filter((one) => one !== campaign)
      for (const [conversation, { campaignName }] of state.subscriptions)
        if (campaignName === campaign.name) state.subscriptions.delete(conversation)
    },
    'GET /v1/customer-inbox/conversations/:id/care-subscription': ({ state, path }) => ({
      subscription: state.subscriptions.get(path.id ?? ''),
    }),
    'POST /v1/customer-inbox/conversations/:id/care-subscription': ({ state, path, params }) => {
      const campaign = campaignOf(state, params.campaignId)
      if (!campaign.isEnabled) throw new RequestError('FAILED_PRECONDITION', 'The campaign is disabled', 409)
      const [first] = campaign.steps ?? []
      const subscription: CareSubscription = {
        campaignName: campaign.name,
        isEnabled: true,
        status: 'active',
        currentStepIndex: 0,
        totalSteps: campaign.steps?.length,
        nextRunAt: first && new Date(Date.now() + first.delaySeconds * 1000).toISOString(),
      }
      state.subscriptions.set(path.id ?? '', subscription)
      return { subscription }
    },
    'PATCH /v1/customer-inbox/conversations/:id/care-subscription': ({ state, path, params }) => {
      const subscription = state.subscriptions.get(path.id ?? '')
      if (!subscription) throw notFound('Subscription')
      subscription.isEnabled = params.isEnabled === true
      return { subscription }
    },
    'DELETE /v1/customer-inbox/conversations/:id/care-subscription': ({ state, path }) => {
      state.subscriptions.delete(path.id ?? '')
      return new Response(null, { status: 204 })
    },
  },
})

function campaignOf({ campaigns }: CareState, id: string | undefined): CareCampaign {
  return byId(campaigns, id, 'Campaign')
}
