import { Globe, Monitor } from 'lucide-react'
import { ChannelTypeIcon } from '@/channels/channel-type-icon'
import type { CronJob } from './cron-job'
import { channelTypeFromName } from './cron-texts'

interface CronDeliveryBadgeProps {
  job: CronJob
  /** Of the channel, where it is known. */
  deliveryChannelType?: string
}

/** A sign for where a job's output goes, beside the text that says it. */
export function CronDeliveryBadge({ job, deliveryChannelType }: CronDeliveryBadgeProps) {
  const channel = job.deliverChannel?.trim().toLowerCase() ?? ''
  if (!job.deliver) return null
  if (!channel || channel === 'dashboard') return <Monitor aria-hidden className={SIZE} />
  if (channel === 'ws' || channel === 'browser') return <Globe aria-hidden className={SIZE} />
  const type = deliveryChannelType?.trim().toLowerCase() || channelTypeFromName(channel) || channel
  return <ChannelTypeIcon channelType={type} decorative className={SIZE} />
}

const SIZE = 'size-4 shrink-0'
