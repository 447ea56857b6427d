import { Bot, User } from 'lucide-react'
import { useId } from 'react'
import { getChannelBadge } from '@/channels/channel-badge'
import { useTickingText } from '@/foundation/hooks/use-ticking-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { LocalTime } from '@/foundation/ui/local-time'
import { getConversationDisplayName, getConversationSecondaryName } from '../conversation-names'
import type { InboxConversation } from '../inbox-conversation'
import { buildMessagePreview } from '../message-texts'
import { useReplyDraft } from '../pane/reply-drafts'
import { initialsOf, PersonAvatar } from '../person-avatar'
import { formatWaitingTime, waitingSince } from './waiting-time'

interface InboxConversationRowProps {
  conversation: InboxConversation
  unread: boolean
  selected: boolean
  /** Only one row of the list is in the tab order; the arrow keys reach the others. */
  isTabStop: boolean
  /** `isClick` is false when the keyboard was used. */
  onSelect: (isClick: boolean) => void
  /** Called on pointer down, shortly before the click. */
  onPointerDown: () => void
}

export function InboxConversationRow(props: InboxConversationRowProps) {
  const { conversation, unread, selected, isTabStop, onSelect, onPointerDown } = props
  const { t } = useTexts('customer-inbox')
  const waiting = useTickingText(() => formatWaitingTime(waitingSince(conversation), t))
  // Marks the row. Otherwise the user wouldn't find the reply that has to be sent again.
  const isUnsent = useReplyDraft(conversation.id).state === 'unsent' && !selected
  const name = getConversationDisplayName(conversation)
  const secondaryName = getConversationSecondaryName(conversation)
  const preview = buildMessagePreview(conversation.lastMessagePreview, t) || t('conversation.noMessage')
  const state = isUnsent ? t('toast.replyFailed') : waiting && t('waitingFor', { time: waiting })
  const id = useId()
  const isHuman = conversation.mode === 'human'
  const ModeIcon = isHuman ? User : Bot
  return (
    <button
      type="button"
      aria-current={selected || undefined}
      aria-describedby={id}
      tabIndex={isTabStop ? undefined : -1}
      onClick={({ detail }) => onSelect(detail > 0)}
      onPointerDown={onPointerDown}
      className={cn(
        'flex w-full items-center gap-3 rounded-lg border border-transparent px-2.5 py-2 text-left focus-visible:-outline-offset-2',
        selected
          ? 'border-brand-border bg-brand-muted'
          : unread
            ? 'border-brand-border/50 bg-brand-muted/40 hover:bg-brand-muted/70'
            : 'hover:bg-muted',
      )}
    >
      <span aria-hidden className="relative">
        <PersonAvatar
          picture={conversation.contactHint?.avatarUrl}
          initials={initialsOf(name)}
          className={selected ? 'bg-primary text-primary-foreground' : undefined}
        />
        <PlatformMark channelType={conversation.channelType} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          {unread && <span aria-hidden className="size-2 shrink-0 rounded-full bg-brand-solid" />}
          <span
            title={secondaryName ? `${name} (${secondaryName})` : name}
            // `relative` contains the visually hidden text, which would otherwise make the whole screen scroll.
            className={cn('relative min-w-0 flex-1 truncate', unread ? 'font-semibold' : 'font-medium')}
          >
            {name}
            {unread && <span className="sr-only"> — {t('unreadLabel')}</span>}
          </span>
          {/* Hidden, so that screen readers announce only the name as the button's label. */}
          <span aria-hidden className="shrink-0 text-muted-foreground text-xs">
            <LocalTime date={conversation.lastSeenAt} form="smart" />
          </span>
        </span>
        <span aria-hidden className="flex h-5 items-center gap-1.5 text-sm">
          <ModeIcon aria-hidden className={cn('size-3.5 shrink-0', isHuman ? 'text-warning' : 'text-info')} />
          <span className={cn('min-w-0 flex-1 truncate', unread ? 'text-foreground' : 'text-muted-foreground')}>
            {preview}
          </span>
          {isUnsent ? (
            <Badge variant="destructive">{t('toast.replyFailed')}</Badge>
          ) : (
            waiting && <Badge variant="warning">{waiting}</Badge>
          )}
        </span>
        <span hidden id={id}>
          {[state, preview].filter(Boolean).join('. ')}
        </span>
      </span>
    </button>
  )
}

function PlatformMark({ channelType }: { channelType: string }) {
  const { label, shortLabel, tint } = getChannelBadge(channelType)
  return (
    <span
      title={label}
      style={tint.style}
      className={cn(
        tint.className,
        'absolute -right-1.5 -bottom-1 rounded-full border px-1 font-semibold text-[0.5625rem] leading-3.5',
      )}
    >
      {shortLabel}
    </span>
  )
}
