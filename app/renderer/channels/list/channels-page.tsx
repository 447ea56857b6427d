import { Activity } from 'react'
import { useParams } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { ChannelDetailView } from '../detail/channel-detail-view'
import { ChannelList } from './channel-list'

/** The list of all channels, or the channel in the URL. */
export function ChannelsRoutePage() {
  const { id } = useParams()
  return id ? <ChannelDetailView key={id} instanceId={id} listPath={ROUTES.CHANNELS} /> : <ChannelList />
}

/** The channels for customers. The list keeps its state while a channel is open. */
export function CustomerConnectionsPage() {
  const { id } = useParams()
  return (
    <>
      <Activity mode={id ? 'hidden' : 'visible'}>
        <ChannelList purpose="customer" />
      </Activity>
      {id && <ChannelDetailView key={id} instanceId={id} listPath={ROUTES.CUSTOMER_CONNECTIONS} />}
    </>
  )
}
