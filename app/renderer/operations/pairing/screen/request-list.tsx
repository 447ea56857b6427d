import type { ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ExactText } from '@/foundation/ui/exact-text'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import type { PairingRequest } from '../use-pairings'
import type { PairingTask } from './pairing-confirmation'

interface RequestListProps {
  requests: PairingRequest[]
  resolve: ResolveContact
  onStart: (task: PairingTask) => void
}

export function RequestList({ requests, resolve, onStart }: RequestListProps) {
  const { t } = useTexts('nodes')
  return (
    <section className="flex flex-col gap-2">
      <h2 className="font-semibold text-base">{t('pending.title', { count: requests.length })}</h2>
      <RowList>
        {requests.map((request) => (
          <ListRow
            key={request.code}
            title={
              <span className="flex min-w-0 flex-wrap items-center gap-2">
                <Badge variant="outline">{request.channel}</Badge>
                <code className="select-all font-mono">{request.code}</code>
              </span>
            }
            details={
              <span>
                {t('pending.sender')} <ExactText text={formatUserLabel(request.sender_id, resolve)} /> |{' '}
                {request.chat_id && `${t('pending.chat')} ${request.chat_id} | `}
                <LocalTime date={request.created_at} form="relative" />
              </span>
            }
            actions={
              <span className="flex gap-2">
                <Button type="button" size="sm" variant="ghost" onClick={() => onStart({ kind: 'deny', request })}>
                  {t('pending.deny')}
                </Button>
                <Button type="button" size="sm" onClick={() => onStart({ kind: 'approve', request })}>
                  {t('pending.approve')}
                </Button>
              </span>
            }
          />
        ))}
      </RowList>
    </section>
  )
}
