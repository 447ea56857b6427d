import { pathSegment } from '@/foundation/connection/path-segment'
import { usePublicEndpoints } from '../endpoints/use-public-endpoints'
import { DELIVERY_QUERY, deliveriesPath, inboundPath } from './api-chat-samples'

/** The URLs at which a partner's backend reaches the channel. They are empty until the channel is saved. */
export function useApiChatEndpoints(channelId: string | undefined) {
  const { addressOf, loading } = usePublicEndpoints()
  if (!channelId) return { inboundUrl: '', deliveriesUrl: '', loading: false }
  const id = pathSegment(channelId)
  return {
    inboundUrl: addressOf(inboundPath(id)),
    deliveriesUrl: addressOf(deliveriesPath(id)) + DELIVERY_QUERY,
    loading,
  }
}
