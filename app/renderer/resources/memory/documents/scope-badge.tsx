import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'

export function ScopeBadge({ userId }: { userId: string | undefined }) {
  const { t } = useTexts('memory')
  return (
    <Badge variant={userId ? 'secondary' : 'outline'}>{t(userId ? 'scopeLabel.personal' : 'scopeLabel.global')}</Badge>
  )
}
