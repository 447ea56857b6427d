import { Bot, User } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import type { HandlingMode } from './inbox-conversation'

/** Shows whether the AI or the staff answers the customer. */
export function HandlingModeBadge({ mode, reason }: { mode: HandlingMode; reason?: string }) {
  const { t } = useTexts('customer-inbox')
  const isHuman = mode === 'human'
  return (
    <Badge variant={isHuman ? 'warning' : 'info'} title={reason && t('escalatedReasonPrefix', { reason })}>
      {isHuman ? <User /> : <Bot />}
      {t(isHuman ? 'mode.human' : 'mode.ai')}
    </Badge>
  )
}
