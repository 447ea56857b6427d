import { getChannelTypeInfo } from './channel-types'
import { IntegrationBrandIcon } from './integration-brand-icon'

interface ChannelTypeIconProps {
  channelType: string | null | undefined
  className?: string
  /** Says nothing that text beside it doesn't say; otherwise it carries `title` as its name. */
  decorative?: boolean
  title?: string
}

export function ChannelTypeIcon({ channelType, className, decorative, title }: ChannelTypeIconProps) {
  const { label, brandSlug } = getChannelTypeInfo(channelType)
  return <IntegrationBrandIcon slug={brandSlug} className={className} decorative={decorative} title={title ?? label} />
}
