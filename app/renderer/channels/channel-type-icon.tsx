import { getChannelTypeInfo } from './channel-types'
import { IntegrationBrandIcon } from './integration-brand-icon'

interface ChannelTypeIconProps {
  channelType: string | null | undefined
  className?: string
  /**
   * Hides the icon from screen readers, for use beside a text that says the same. Otherwise `title` is its accessible
   * name.
   */
  decorative?: boolean
  title?: string
}

export function ChannelTypeIcon({ channelType, className, decorative, title }: ChannelTypeIconProps) {
  const { label, brandSlug } = getChannelTypeInfo(channelType)
  return <IntegrationBrandIcon slug={brandSlug} className={className} decorative={decorative} title={title ?? label} />
}
