import { Badge } from '@/foundation/ui/badge'
import { hueTint } from '@/foundation/ui/hue-tint'

interface ChannelBadgeLook {
  label: string
  /** Two letters. */
  shortLabel: string
  /** The platform's colours. */
  tint: ReturnType<typeof hueTint>
}

const PLATFORMS: (ChannelBadgeLook & { types: RegExp })[] = [
  { types: /telegram/, label: 'Telegram', shortLabel: 'TG', tint: hueTint(230) },
  { types: /zalo/, label: 'Zalo', shortLabel: 'ZL', tint: hueTint(255) },
  { types: /facebook|messenger/, label: 'Messenger', shortLabel: 'FB', tint: hueTint(275) },
  { types: /discord/, label: 'Discord', shortLabel: 'DC', tint: hueTint(300) },
]

/** All channel types of a platform share a look: Zalo, for example, has three types. */
export function getChannelBadge(channelType: string): ChannelBadgeLook {
  const type = channelType.toLowerCase()
  return (
    PLATFORMS.find(({ types }) => types.test(type)) ?? {
      label: channelType || 'Web',
      shortLabel: channelType.slice(0, 2).toUpperCase() || 'W',
      tint: hueTint(75, 0.1),
    }
  )
}

export function ChannelBadge({ channelType }: { channelType: string }) {
  const { label, tint } = getChannelBadge(channelType)
  return (
    <Badge variant="outline" style={tint.style} className={tint.className}>
      {label}
    </Badge>
  )
}
