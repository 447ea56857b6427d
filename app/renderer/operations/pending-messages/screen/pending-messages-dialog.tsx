import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { Spinner } from '@/foundation/ui/spinner'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { type PendingMessage, type PendingMessageGroup, useMessagesOf } from '../use-pending-messages'

interface PendingMessagesDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  group: PendingMessageGroup
}

export function PendingMessagesDialog({ open, onOpenChange, group }: PendingMessagesDialogProps) {
  const { t } = useTexts('pending-messages')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      className="sm:max-h-[80dvh]"
      title={
        <>
          {t('dialog.title', { name: group.group_title || group.history_key })}{' '}
          <Badge variant="outline" className="align-middle">
            {group.channel_name}
          </Badge>
        </>
      }
    >
      <Messages group={group} />
    </TitledDialog>
  )
}

function Messages({ group }: { group: PendingMessageGroup }) {
  const { t } = useTexts('pending-messages')
  return (
    <div className="pb-5">
      <DataState
        query={useMessagesOf(group)}
        skeleton={<Spinner className="mx-auto my-8" />}
        isEmpty={(messages) => messages.length === 0}
        empty={<EmptyState title={t('dialog.noMessages')} />}
      >
        {(messages) => (
          <ul className="flex flex-col gap-2">
            {messages.map((message) => (
              <Message key={message.id} message={message} />
            ))}
          </ul>
        )}
      </DataState>
    </div>
  )
}

function Message({ message: { sender, body, created_at, is_summary } }: { message: PendingMessage }) {
  const { t } = useTexts('pending-messages')
  return (
    <li
      className={cn(
        'rounded-md border px-3 py-2 text-sm',
        is_summary ? 'border-warning-border bg-warning-muted' : 'border-border',
      )}
    >
      <div className="flex flex-wrap items-center gap-x-2">
        <span className="wrap-anywhere font-medium">{sender}</span>
        {is_summary && <Badge variant="warning">{t('dialog.summary')}</Badge>}
        <span className="ml-auto text-muted-foreground text-xs">
          <LocalTime date={created_at} form="dateTime" />
        </span>
      </div>
      <p className="wrap-anywhere mt-1 whitespace-pre-wrap">{body}</p>
    </li>
  )
}
