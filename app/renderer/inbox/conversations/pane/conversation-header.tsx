import { ArrowLeft, Bot, ExternalLink, Info, Mail, PanelRightClose, PanelRightOpen } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigationType } from 'react-router'
import { ChannelBadge, getChannelBadge } from '@/channels/channel-badge'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { getConversationDisplayName, getConversationSecondaryName } from '../conversation-names'
import { HandlingModeBadge } from '../handling-mode-badge'
import type { InboxConversation } from '../inbox-conversation'
import { EditNicknameButton } from '../nickname/edit-nickname-button'
import { PersonAvatar } from '../person-avatar'
import { useReturnToAi } from '../use-conversation-changes'
import { needsChannelSignIn, runtimeLabelKey } from './channel-runtime'
import { messengerUrl } from './messenger-url'

export interface ConversationHeaderProps {
  conversation: InboxConversation
  onBack: () => void
  onMarkUnread: () => void
  isMarkingUnread: boolean
  /** Whether the customer panel fits beside the conversation. Otherwise it opens as a dialog. */
  isPanelBeside: boolean
  isPanelOpen: boolean
  onTogglePanel: () => void
}

export function ConversationHeader(props: ConversationHeaderProps) {
  const { conversation, onBack } = props
  const { t } = useTexts('customer-inbox')
  const { mode, statusReason, channelType, agentName } = conversation
  // Selecting a conversation moves the focus here. After opening a URL, focusing the button would only show its
  // tooltip.
  const isChosen = useNavigationType() !== 'POP'
  const name = getConversationDisplayName(conversation)
  const secondaryName = getConversationSecondaryName(conversation)
  const details = [secondaryName && t('conversation.channelName', { name: secondaryName }), agentName]
  return (
    // On a zoomed-in page, the header shows only its first line and scrolls, to leave space for the messages.
    <header className="@container flex shrink-0 flex-col gap-1.5 border-border border-b bg-surface px-3 py-2 max-sm:not-tall:max-h-14.5 max-sm:not-tall:overflow-y-auto">
      <div className="flex items-center gap-2.5">
        <IconButton autoFocus={isChosen} label={t('actions.back')} onClick={onBack} className="-mx-1.5 lg:hidden">
          <ArrowLeft />
        </IconButton>
        <PersonAvatar
          picture={conversation.contactHint?.avatarUrl}
          initials={[...name.trim()].slice(0, 2).join('').toLocaleUpperCase() || '?'}
          // On phones the name needs the space.
          className="max-sm:hidden"
        />
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-1">
            <h2
              title={name}
              className="wrap-anywhere line-clamp-2 min-w-0 font-semibold text-base sm:line-clamp-1 not-tall:line-clamp-1"
            >
              {name}
            </h2>
            <EditNicknameButton conversation={conversation} />
          </div>
          <p className="truncate text-muted-foreground text-xs max-sm:not-tall:hidden">
            {details.filter(Boolean).join(' · ')}
          </p>
        </div>
        <Actions {...props} />
      </div>
      <div className="flex flex-wrap items-center gap-1.5">
        <ChannelBadge channelType={channelType} />
        <RuntimeBadge conversation={conversation} />
        {getChannelBadge(channelType).label === 'Messenger' && <MessengerLink conversation={conversation} />}
        <HandlingModeBadge mode={mode} reason={statusReason} />
        {mode === 'human' && statusReason && (
          <Badge
            variant="warning"
            title={t('escalatedReasonPrefix', { reason: statusReason })}
            className="min-w-0 max-w-64 shrink max-sm:hidden"
          >
            <span className="truncate">{statusReason}</span>
          </Badge>
        )}
      </div>
    </header>
  )
}

function Actions(props: ConversationHeaderProps) {
  const { conversation, onMarkUnread, isMarkingUnread, isPanelBeside, isPanelOpen, onTogglePanel } = props
  const { t } = useTexts('customer-inbox')
  const returnToAi = useReturnToAi(conversation.id)
  const PanelIcon = !isPanelBeside ? Info : isPanelOpen ? PanelRightClose : PanelRightOpen
  return (
    <div className="flex shrink-0 items-center gap-1.5">
      {conversation.mode === 'human' ? (
        <Button
          type="button"
          variant="outline"
          title={t('actions.returnToAi')}
          aria-label={t(returnToAi.isPending ? 'actions.returning' : 'actions.returnToAi')}
          loading={returnToAi.isPending}
          onClick={() => returnToAi.mutate()}
        >
          <Bot />
          <Label short="AI">{t(returnToAi.isPending ? 'actions.returning' : 'actions.returnToAi')}</Label>
        </Button>
      ) : (
        <Badge variant="info" className="h-7" title={t('mode.aiReplying')}>
          <Bot />
          <Label short="AI">{t('mode.aiReplying')}</Label>
        </Badge>
      )}
      <Button
        type="button"
        variant="outline"
        title={t('actions.markUnread')}
        aria-label={t(isMarkingUnread ? 'actions.markingUnread' : 'actions.markUnread')}
        loading={isMarkingUnread}
        onClick={onMarkUnread}
      >
        <Mail />
        <Label>{t(isMarkingUnread ? 'actions.markingUnread' : 'actions.markUnread')}</Label>
      </Button>
      <IconButton
        label={t(isPanelBeside ? 'actions.togglePanel' : 'customerPanel.title')}
        aria-pressed={isPanelOpen}
        variant={isPanelOpen ? 'secondary' : 'ghost'}
        onClick={onTogglePanel}
      >
        <PanelIcon />
      </IconButton>
    </div>
  )
}

/** Shows the full label if the header has space for it. Labels without a `short` form are hidden first. */
function Label({ short, children }: { short?: string; children: ReactNode }) {
  if (!short) return <span className="@max-2xl:hidden">{children}</span>
  return (
    <>
      <span className="@max-[26rem]:hidden">{children}</span>
      <span className="@min-[26rem]:hidden">{short}</span>
    </>
  )
}

/** Only rendered if the channel has a problem. */
function RuntimeBadge({ conversation: { channelRuntime } }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  if (!channelRuntime || (channelRuntime.available && channelRuntime.state !== 'degraded')) return null
  const isDegraded = channelRuntime.state === 'degraded' && !needsChannelSignIn(channelRuntime)
  return <Badge variant={isDegraded ? 'warning' : 'destructive'}>{t(runtimeLabelKey(channelRuntime))}</Badge>
}

function MessengerLink({ conversation }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  return (
    <a
      href={messengerUrl(conversation)}
      target="_blank"
      rel="noreferrer"
      title={t('actions.openMessenger')}
      aria-label={t('actions.openMessenger')}
      className={cn(buttonClasses({ variant: 'ghost', size: 'icon-xs' }), 'text-muted-foreground pointer-coarse:-m-2')}
    >
      <ExternalLink />
    </a>
  )
}
