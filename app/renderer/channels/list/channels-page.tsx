import { Activity } from 'react'
import { useParams } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { ChannelDetailView } from '../detail/channel-detail-view'
import { ChannelList } from './channel-list'

/** All channels of the workspace, or the one in the address. */
export function ChannelsRoutePage() {
  const { id } = useParams()
  return id ? <ChannelDetailView key={id} instanceId={id} listPath={ROUTES.CHANNELS} /> : <ChannelList />
}

/** The channels on which customers write. The list is as it was left when one comes back from a channel. */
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
