import { Globe, Monitor } from 'lucide-react'
import { ChannelTypeIcon } from '@/channels/channel-type-icon'
import type { CronJob } from './cron-job'
import { channelTypeFromName } from './cron-texts'

interface CronDeliveryBadgeProps {
  job: CronJob
  /** Derived from the channel's name if undefined. */
  deliveryChannelType?: string
}

/**
 * An icon for the destination of a job's output. It is decorative, because the text beside it names the destination.
 */
export function CronDeliveryBadge({ job, deliveryChannelType }: CronDeliveryBadgeProps) {
  const channel = job.deliverChannel?.trim().toLowerCase() ?? ''
  if (!job.deliver) return null
  if (!channel || channel === 'dashboard') return <Monitor aria-hidden className={SIZE} />
  if (channel === 'ws' || channel === 'browser') return <Globe aria-hidden className={SIZE} />
  const type = deliveryChannelType?.trim().toLowerCase() || channelTypeFromName(channel) || channel
  return <ChannelTypeIcon channelType={type} decorative className={SIZE} />
}

const SIZE = 'size-4 shrink-0'
