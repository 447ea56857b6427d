import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import type { ChannelPurpose } from './channel-instance'

export function ChannelPurposeBadge({ purpose }: { purpose: ChannelPurpose }) {
  const { t } = useTexts('channels')
  return purpose === 'customer' ? (
    <Badge variant="info">{t('purpose.customer')}</Badge>
  ) : (
    <Badge variant="secondary">{t('purpose.internal')}</Badge>
  )
}
