import { Link, useNavigate } from 'react-router'
import type { Session } from '@/chat/session'
import { sessionPath } from '@/foundation/routes'
import { Badge } from '@/foundation/ui/badge'
import { Count } from '@/foundation/ui/count'
import { LocalTime } from '@/foundation/ui/local-time'
import { TableCell, TableRow } from '@/foundation/ui/table'
import { sessionAgent, sessionTitle } from '../session-texts'
import { ContextUsageBar } from './context-usage-bar'

export function SessionRow({ session }: { session: Session }) {
  const navigate = useNavigate()
  const { key, channel, metadata, messageCount, updated } = session
  // Passed along, because the detail page could only find the session by searching the whole list.
  const state = { session }
  return (
    <TableRow onClick={(event) => event.defaultPrevented || navigate(sessionPath(key), { state })}>
      <TableCell main className="w-full not-stacked:max-w-0 not-stacked:min-w-44">
        <Link
          to={sessionPath(key)}
          state={state}
          onClick={(event) => event.stopPropagation()}
          className="block truncate font-medium"
        >
          {sessionTitle(session)}
        </Link>
        <span className="flex min-w-0 items-center gap-1.5 text-muted-foreground text-xs">
          <span className="truncate">{metadata?.username ? `@${metadata.username}` : key}</span>
          {channel && channel !== 'ws' && <Badge variant="secondary">{channel}</Badge>}
        </span>
      </TableCell>
      <TableCell>
        <Badge variant="outline">{sessionAgent(session)}</Badge>
      </TableCell>
      <TableCell>
        <ContextUsageBar
          estimatedTokens={session.estimatedTokens ?? 0}
          contextWindow={session.contextWindow ?? 0}
          compactionCount={session.compactionCount ?? 0}
        />
      </TableCell>
      <TableCell className="text-right tabular-nums">
        <Count value={messageCount} />
      </TableCell>
      <TableCell className="text-right text-muted-foreground">
        <LocalTime date={updated} form="relative" />
      </TableCell>
    </TableRow>
  )
}
