import { Check, Pencil, X } from 'lucide-react'
import { type FormEvent, type ReactNode, useState } from 'react'
import { useAgents } from '@/agents/use-agents'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { Spinner } from '@/foundation/ui/spinner'
import { ACTIVITY_SHORT_LABELS } from '../run/activity-labels'
import type { ChatActivity } from '../run/chat-store'
import { AgentIcon } from '../sessions/agent-selector'
import type { Session } from '../sessions/session'
import { agentLabel } from '../sessions/use-active-agents'
import { useRenameSession } from '../sessions/use-chat-sessions'
import { ContextUsage } from './context-usage'

interface ChatHeaderProps {
  /** The KEY of the agent; empty while none is chosen. */
  agentId: string
  /** The open conversation; empty for none. */
  sessionKey: string
  /** What is known of it, which may be its figures only. */
  session: Partial<Session> | null
  isRunning: boolean
  activity: ChatActivity | null
  /** Stands before the name. */
  children?: ReactNode
}

export function ChatHeader({ agentId, sessionKey, session, children, ...run }: ChatHeaderProps) {
  const { t } = useTexts('chat')
  const { agents } = useAgents()
  const agent = agents.find(({ agent_key }) => agent_key === agentId)
  return (
    <header className="group/header flex h-11 shrink-0 items-center gap-2 border-border border-b bg-surface px-3 pointer-coarse:h-13">
      {children}
      <span className="flex w-5 shrink-0 justify-center text-lg [&_svg]:size-4.5 [&_svg]:text-muted-foreground">
        <AgentIcon agent={agent} />
      </span>
      <Title
        key={sessionKey}
        sessionKey={sessionKey}
        label={session?.label ?? ''}
        name={(agent ? agentLabel(agent) : agentId) || t('sidebar.newChat')}
        canRename={session !== null && sessionKey !== ''}
      />
      <div className="flex shrink-0 items-center gap-2 group-has-[form]/header:max-md:hidden">
        {session && <ContextUsage session={session} />}
        <RunStatus {...run} />
      </div>
    </header>
  )
}

interface TitleProps {
  sessionKey: string
  label: string
  /** Stands there while the conversation has no label. */
  name: string
  canRename: boolean
}

function Title({ label, name, canRename, ...conversation }: TitleProps) {
  const { t } = useTexts('chat')
  const [isRenaming, setRenaming] = useState(false)
  if (isRenaming) return <RenameForm key={label} label={label} onClose={() => setRenaming(false)} {...conversation} />
  const title = label || name
  return (
    <div className="group flex min-w-0 flex-1 items-center gap-1">
      <h1 className="truncate font-semibold text-sm" title={title}>
        {title}
      </h1>
      {canRename && (
        <IconButton
          size="icon-xs"
          label={t('header.editTitle')}
          onClick={() => setRenaming(true)}
          className="text-muted-foreground opacity-0 focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100"
        >
          <Pencil />
        </IconButton>
      )}
    </div>
  )
}

function RunStatus({ isRunning, activity }: Pick<ChatHeaderProps, 'isRunning' | 'activity'>) {
  const { t } = useTexts('chat')
  const label = (activity && ACTIVITY_SHORT_LABELS[activity.phase]) || 'header.running'
  return (
    <span role="status" className="flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs">
      {isRunning ? (
        <>
          <Spinner className="size-3.5" />
          {t(label)}
        </>
      ) : (
        t('header.ready')
      )}
    </span>
  )
}

interface RenameFormProps {
  sessionKey: string
  label: string
  onClose: () => void
}

function RenameForm({ sessionKey, label, onClose }: RenameFormProps) {
  const { t } = useTexts('chat')
  const rename = useRenameSession(sessionKey)
  const [text, setText] = useState(label)

  function save(event: FormEvent) {
    event.preventDefault()
    if (!rename.isRunning) rename.run(text).then(onClose, () => {})
  }

  return (
    <form onSubmit={save} className="flex min-w-0 flex-1 items-center gap-1">
      <Input
        autoFocus
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={(event) => event.key === 'Escape' && onClose()}
        onFocus={(event) => event.target.select()}
        placeholder={t('header.untitled')}
        aria-label={t('header.editTitle')}
        className="h-8 max-w-md"
      />
      <IconButton type="submit" label={t('common:save')} waits={rename.isRunning}>
        <Check />
      </IconButton>
      <IconButton label={t('common:cancel')} onClick={onClose}>
        <X />
      </IconButton>
    </form>
  )
}
