import { Archive, Trash2 } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { LocalTime } from '@/foundation/ui/local-time'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { PendingMessageGroup } from '../use-pending-messages'

interface PendingMessagesTableProps {
  groups: PendingMessageGroup[]
  /** Whether the group is being compacted. */
  isBusy: (group: PendingMessageGroup) => boolean
  onOpen: (group: PendingMessageGroup) => void
  onCompact: (group: PendingMessageGroup) => void
  onClear: (group: PendingMessageGroup) => void
}

export function PendingMessagesTable(props: PendingMessagesTableProps) {
  const { groups, isBusy, onOpen, onCompact, onClear } = props
  const { t } = useTexts('pending-messages')
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('columns.channel')}</TableHead>
          <TableHead>{t('columns.group')}</TableHead>
          <TableHead className="text-right">{t('columns.messages')}</TableHead>
          <TableHead>{t('columns.status')}</TableHead>
          <TableHead>{t('columns.lastActivity')}</TableHead>
          <TableHead actions>{t('columns.actions')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {groups.map((group) => (
          <TableRow key={JSON.stringify([group.channel_name, group.history_key])} onClick={() => onOpen(group)}>
            <TableCell className="wrap-anywhere">{group.channel_name}</TableCell>
            <TableCell main>
              <GroupName group={group} />
            </TableCell>
            <TableCell className="text-right tabular-nums">
              <Count value={group.message_count} />
            </TableCell>
            <TableCell>
              <Badge variant={group.has_summary ? 'success' : 'secondary'}>
                {t(group.has_summary ? 'compacted' : 'raw')}
              </Badge>
            </TableCell>
            <TableCell className="text-muted-foreground">
              <LocalTime date={group.last_activity} form="dateTime" zone="system" />
            </TableCell>
            <TableActions>
              <Button
                type="button"
                size="sm"
                variant="ghost"
                disabled={group.has_summary}
                loading={isBusy(group)}
                onClick={() => onCompact(group)}
              >
                <Archive />
                {t(isBusy(group) ? 'compacting' : 'compact')}
              </Button>
              <Button
                type="button"
                size="sm"
                variant="ghost"
                className="text-danger"
                disabled={isBusy(group)}
                onClick={() => onClear(group)}
              >
                <Trash2 />
                {t('clear')}
              </Button>
            </TableActions>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}

const TOPIC = ':topic:'

/** The buttons need no handler, because their clicks bubble to the row. */
function GroupName({ group: { group_title, history_key } }: { group: PendingMessageGroup }) {
  const { t } = useTexts('pending-messages')
  if (!group_title)
    return (
      <button type="button" className="wrap-anywhere text-left font-mono text-xs hover:underline">
        {history_key}
      </button>
    )
  const topicIndex = history_key.indexOf(TOPIC)
  return (
    <span className="wrap-anywhere">
      <button type="button" className="text-left font-medium hover:underline">
        {group_title}
      </button>
      {topicIndex >= 0 && (
        <span className="font-normal text-muted-foreground">
          {' '}
          {t('topic', { topic: history_key.slice(topicIndex + TOPIC.length) })}
        </span>
      )}
    </span>
  )
}
