import { useParams } from 'react-router'
import { ChannelList } from './channel-list'

export function ChannelsRoutePage() {
  const { id } = useParams()
  return id ? null : <ChannelList />
}
export function CustomerConnectionsPage() {
  const { id } = useParams()
  return id ? null : <ChannelList purpose="customer" />
}
