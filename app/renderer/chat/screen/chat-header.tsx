import { Pencil } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAgentLabel } from '@/agents/use-agent-label'
import { useAgents } from '@/agents/use-agents'
import { useDebounce } from '@/foundation/hooks/use-debounce'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { RenameForm } from '@/foundation/ui/rename-form'
import { Spinner } from '@/foundation/ui/spinner'
import { useAnnounced } from '@/foundation/ui/use-announced'
import { ACTIVITY_SHORT_LABELS } from '../run/activity-labels'
import type { ChatActivity } from '../run/chat-store'
import type { Session } from '../session'
import { AgentIcon } from '../sessions/agent-selector'
import { useRenameSession } from '../sessions/use-chat-sessions'
import { ContextUsage } from './context-usage'

interface ChatHeaderProps {
  /** The agent's key, not its id; empty while none is chosen. */
  agentId: string
  /** The open conversation; empty if none is open. */
  sessionKey: string
  /** The known details of the conversation, perhaps only its token usage. */
  session: Partial<Session> | null
  /** The conversation's title, if the sidebar lists it. */
  title?: string
  /** The conversation's name may not be loaded yet, so it can't be edited. */
  isListLoading: boolean
  isRunning: boolean
  /** A message is being sent, and its run hasn't started yet. */
  isSending: boolean
  activity: ChatActivity | null
  /** The last run failed. */
  hasFailed: boolean
  /** An agent's request for approval is the last thing that happened. */
  needsApproval: boolean
  /** Rendered before the title. */
  children?: ReactNode
}

export function ChatHeader({ agentId, sessionKey, session, title, isListLoading, children, ...run }: ChatHeaderProps) {
  const { t } = useTexts('chat')
  const { agents } = useAgents()
  const agentLabel = useAgentLabel()
  const agent = agents.find(({ agent_key }) => agent_key === agentId)
  const name = agentLabel(agentId) || agentId || t('sidebar.newChat')
  usePublishRecordName(sessionKey && (title || name))
  return (
    <header className="group/header flex h-11 shrink-0 items-center gap-2 border-border border-b bg-surface px-3 pointer-coarse:tall:h-13">
      {children}
      <span className="flex w-5 shrink-0 justify-center text-lg [&_svg]:size-4.5 [&_svg]:text-muted-foreground">
        <AgentIcon agent={agent} />
      </span>
      <Title
        key={sessionKey}
        sessionKey={sessionKey}
        label={session?.label ?? ''}
        name={name}
        canRename={session !== null && sessionKey !== '' && !isListLoading}
      />
      <div className="flex shrink-0 items-center gap-2 group-has-[form]/header:max-md:hidden">
        {session && <ContextUsage session={session} />}
        <RunStatus key={sessionKey} {...run} />
      </div>
    </header>
  )
}

interface TitleProps {
  sessionKey: string
  label: string
  /** Shown if the conversation has no label. */
  name: string
  canRename: boolean
}

function Title({ sessionKey, label, name, canRename }: TitleProps) {
  const { t } = useTexts('chat')
  const [isRenaming, setRenaming] = useState(false)
  const rename = useRenameSession(sessionKey)
  if (isRenaming) {
    return (
      <RenameForm
        value={label}
        label={t('header.editTitle')}
        placeholder={t('header.untitled')}
        rename={rename}
        onClose={() => setRenaming(false)}
      />
    )
  }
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

type RunStatusProps = Pick<ChatHeaderProps, 'isRunning' | 'isSending' | 'activity' | 'hasFailed' | 'needsApproval'>

function RunStatus({ isRunning, isSending, activity, hasFailed, needsApproval }: RunStatusProps) {
  const { t } = useTexts('chat')
  const label = (activity && ACTIVITY_SHORT_LABELS[activity.phase]) || 'header.running'
  const isBusy = isRunning || isSending
  // `useApprovalRequests` announces what the agent asks for.
  const end = isBusy || needsApproval ? '' : t(hasFailed ? 'header.failed' : 'header.done')
  // Announce the end of a run after a delay: each step of a task is a separate run, followed by the next one at once. A
  // start counts immediately; otherwise the next end would be unchanged text, which isn't announced.
  useAnnounced(useDebounce(end, end ? 1000 : 0))
  return (
    // Not a live region, because every short-lived state would be announced.
    <span role="status" aria-live="off" className="flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs">
      {isBusy ? (
        <>
          <Spinner className="size-3.5" />
          {t(isRunning ? label : 'header.sending')}
        </>
      ) : needsApproval ? (
        <span className="font-medium text-warning">{t('executionTask.needsApproval')}</span>
      ) : (
        <>
          <span aria-hidden={hasFailed}>{t('header.ready')}</span>
          {hasFailed && <span className="sr-only">{t('header.failed')}</span>}
        </>
      )}
    </span>
  )
}
