import { useChannelInstances } from '@/channels/use-channel-instances'
import { useChannels } from '@/channels/use-channels'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useCronJobs } from '../jobs/use-cron-jobs'
import { ADMIN_RULES } from './admin-attention'
import { ChannelPanel } from './channel-panel'
import { CostCard } from './cost-card'
import { OverviewView } from './overview-view'
import { type AdminData, useOverviewData } from './use-overview-data'

/** The overview with data that only admins can access: channels, scheduled jobs and costs. */
export function AdminOverview() {
  const { refreshAll, ...data } = useOverviewData(useAdminData())
  return (
    <OverviewView
      data={data}
      refreshAll={refreshAll}
      adminRules={ADMIN_RULES}
      costCard={<CostCard data={data} />}
      channelPanel={<ChannelPanel data={data} />}
    />
  )
}

function useAdminData(): AdminData {
  const tenantId = useAuthStore((state) => state.tenantId)
  const jobs = useCronJobs()
  const channels = useChannels(tenantId)
  const instances = useChannelInstances()
  return {
    queries: [jobs.query, channels.query, instances.query],
    jobs: jobs.query.data?.jobs,
    channels: channels.query.data?.channels,
    channelInstances: instances.query.data,
  }
}
