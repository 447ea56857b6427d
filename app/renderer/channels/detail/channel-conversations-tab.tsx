import { History } from 'lucide-react'
import { quoteError } from '@/foundation/errors/describe-error'
import { parseSessionKey } from '@/foundation/format/session-key'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TableCell, TableHead, TableRow } from '@/foundation/ui/table'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import { type ChannelSession, useChannelSessions } from './use-channel-detail'

/** All conversations of the channel. */
export function ChannelConversationsTab({ channelName }: { channelName: string }) {
  const { t } = useTexts('channel-detail')
  return (
    <DataState
      query={useChannelSessions(channelName)}
      describe={quoteError}
      skeleton={<TableSkeleton />}
      isEmpty={(sessions) => sessions.length === 0}
      empty={
        <EmptyState
          icon={History}
          title={t('conversations.emptyTitle')}
          description={t('conversations.emptyDescription')}
        />
      }
    >
      {(sessions) => (
        <div className="flex flex-col gap-3">
          <p className="text-muted-foreground text-sm">{t('conversations.summary', { count: sessions.length })}</p>
          <VirtualTable
            items={sessions}
            getItemKey={({ key }) => key}
            rowHeight={56}
            columns={[360, 180, 120, 100, 130]}
            className="max-h-[70dvh]"
            header={
              <TableRow>
                <TableHead>{t('conversations.session')}</TableHead>
                <TableHead>{t('conversations.agent')}</TableHead>
                <TableHead>{t('conversations.team')}</TableHead>
                <TableHead className="text-right">{t('conversations.messages')}</TableHead>
                <TableHead className="text-right">{t('conversations.updated')}</TableHead>
              </TableRow>
            }
          >
            {(session, row) => {
              const { agentId, scope } = parseSessionKey(session.key)
              const agent = session.agentName || agentId
              return (
                <TableRow key={session.key} {...row}>
                  <TableCell>
                    <p className="truncate">{titleOf(session) || scope}</p>
                    <code className="block truncate text-muted-foreground text-xs" title={session.key}>
                      {session.key}
                    </code>
                  </TableCell>
                  <TableCell>{agent && <Badge variant="outline">{agent}</Badge>}</TableCell>
                  <TableCell>{session.teamName || session.teamId || '—'}</TableCell>
                  <TableCell className="text-right tabular-nums">
                    <Count value={session.messageCount} />
                  </TableCell>
                  <TableCell className="text-right text-muted-foreground">
                    <LocalTime date={session.updated} form="relative" />
                  </TableCell>
                </TableRow>
              )
            }}
          </VirtualTable>
        </div>
      )}
    </DataState>
  )
}

function titleOf({ metadata, label }: ChannelSession) {
  return metadata?.chat_title || metadata?.display_name || label
}
