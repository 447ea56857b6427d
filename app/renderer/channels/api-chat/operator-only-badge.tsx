import { Headphones } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'

/** Marks channels that no agent answers. */
export function OperatorOnlyBadge() {
  const { t } = useTexts('api-chat')
  return (
    <Badge variant="info">
      <Headphones aria-hidden />
      {t('operatorOnlyBadge')}
    </Badge>
  )
}
