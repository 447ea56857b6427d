import { Eye, PanelLeftOpen } from 'lucide-react'
import { Activity, Suspense, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { FileDropZone } from '@/foundation/files/file-drop-zone'
import { randomUuid } from '@/foundation/format/random-uuid'
import { isOwnWebSession, parseSessionKey } from '@/foundation/format/session-key'
import { chatPath } from '@/foundation/routes'
import { useLatestParams } from '@/foundation/screens/app-router'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { useDialog } from '@/foundation/ui/use-dialog'
import { KnowledgeAssetDialog } from '@/knowledge/sources/knowledge-asset-dialog'
import type { PendingAttachment } from '../attachment-picker'
import type { MessageMention } from '../chat-message'
import { ChatComposer } from '../composer/chat-composer'
import { addDraftFiles } from '../composer/draft'
import { ExecutionTaskDrawer } from '../run/execution-task-drawer'
import { useChatMessages } from '../run/use-chat-messages'
import { useChatSend } from '../run/use-chat-send'
import { useOpenKey } from '../run/use-open-key'
import { getSessionTitle } from '../session'
import { AgentPickerPrompt } from '../sessions/agent-picker-prompt'
import { ChatSidebar } from '../sessions/chat-sidebar'
import { useChatSessions } from '../sessions/use-chat-sessions'
import { ChatTimeline } from '../timeline/chat-timeline'
import { VisibleAgentError } from '../visible-agent-error'
import { ChatHeader } from './chat-header'
import { withRegistrations } from './knowledge-asset'
import { SidebarDrawer } from './sidebar-drawer'
import { useAgentFilter } from './use-agent-filter'
import { useApprovalRequests } from './use-approval-requests'
import { useKeyboardInset } from './use-keyboard-inset'
import { useKnowledgeAssets } from './use-knowledge-assets'

/** The chat with the workspace's agents. Opening another conversation doesn't remount it. */
export function ChatPage() {
  const { t } = useTexts('chat')
  const navigate = useNavigate()
  const openKey = useParams().sessionKey ?? ''
  const { userId, isOffline, tenantId } = useAuthStore()
  const [agentFilter, setAgentFilter] = useAgentFilter()
  const [chosenAgent, setChosenAgent] = useState('')
  const [scrollTrigger, setScrollTrigger] = useState(0)
  const [isSidebarOpen, setSidebarOpen] = useState(false)
  /** The messages that were sent and aren't answered yet, by the key of their conversation. */
  const [pending, setPending] = useState<{ key: string }[]>([])
  const task = useDialog<string>()
  const latestOpenKey = useOpenKey(openKey)
  const latestParams = useLatestParams()
  useKeyboardInset()

  const agentKey = (openKey && parseSessionKey(openKey).agentId) || chosenAgent
  const hasAgent = Boolean(openKey || chosenAgent)
  const isWritable = !openKey || isOwnWebSession(openKey, userId)
  const { query, sessions, refresh, deleteSession } = useChatSessions(agentFilter)
  const chat = useChatMessages(openKey, agentKey)
  const knowledge = useKnowledgeAssets(tenantId, openKey)
  const { send, abort, error, errorSummary } = useChatSend({
    sessionKey: openKey,
    agentId: agentKey,
    onMessageAdded: chat.addLocalMessage,
    onExpectRun: chat.expectRun,
    onExpectRunFailed: chat.cancelExpectRun,
  })
  const needsApproval = useApprovalRequests(chat.executionTasks, chat.messages)
  useOnChange(chat.isBusy, refresh)
  // Going back also opens another conversation, which the sidebar would cover.
  useOnChange(openKey, () => setSidebarOpen(false))

  const listed = sessions.find(({ key }) => key === openKey)
  const session =
    listed || chat.contextWindow
      ? {
          ...listed,
          contextWindow: chat.contextWindow ?? listed?.contextWindow,
          estimatedTokens: chat.estimatedTokens ?? listed?.estimatedTokens,
        }
      : null

  function open(key: string) {
    setSidebarOpen(false)
    navigate(chatPath(key))
  }

  async function remove(key: string) {
    const other = sessions.find((one) => one.key !== key)
    const isGone = await deleteSession(key)
    if (isGone && latestOpenKey.current === key) open(other?.key ?? '')
  }

  async function sendMessage(text: string, files: PendingAttachment[] = [], mentions?: MessageMention[]) {
    // The user may have opened another conversation since the last render.
    const { sessionKey = '' } = latestParams()
    if (sessionKey ? !isOwnWebSession(sessionKey, userId) : !chosenAgent) return [openKey, sessionKey]
    const key = sessionKey || `agent:${chosenAgent}:ws:direct:${randomUuid()}`
    if (!sessionKey) {
      chat.begin(key)
      navigate(chatPath(key), { replace: true })
    }
    const sent = files.map(({ file }) => file)
    setScrollTrigger((count) => count + 1)
    const message = { key }
    setPending((others) => [...others, message])
    return send(text, key, sent, '', mentions).finally(() => setPending((all) => all.filter((one) => one !== message)))
  }

  /** In an empty new chat, a second click returns to the choice of an agent. */
  function newChat() {
    if (!openKey) setChosenAgent('')
    open('')
  }

  function chooseAgent(key: string) {
    setChosenAgent(key)
    if (openKey) navigate(chatPath())
  }

  const sidebar = (
    <ChatSidebar
      agentFilter={agentFilter}
      onAgentFilterChange={setAgentFilter}
      query={query}
      activeKey={openKey}
      onSelect={open}
      onDelete={remove}
      onNewChat={newChat}
    />
  )

  return (
    <div className="@container flex h-full">
      <aside className="hidden w-68 shrink-0 border-border border-r bg-surface @3xl:block">{sidebar}</aside>
      <SidebarDrawer open={isSidebarOpen} onOpenChange={setSidebarOpen}>
        {sidebar}
      </SidebarDrawer>
      <div className="flex min-w-0 flex-1 flex-col">
        <ChatHeader
          agentId={agentKey}
          sessionKey={openKey}
          session={session}
          title={listed && getSessionTitle(listed)}
          isListLoading={query.isPending}
          needsApproval={needsApproval}
          hasFailed={!!chat.messages.at(-1)?.errorDetails}
          isRunning={chat.isRunning}
          // On a slow connection the run starts seconds after the message was sent.
          isSending={pending.some(({ key }) => key === openKey) && !!chat.messages.at(-1)?.isOptimistic}
          activity={chat.activity}
        >
          <IconButton
            label={t('page.openSessions')}
            className="-ml-1.5 text-muted-foreground @3xl:hidden"
            onClick={() => setSidebarOpen(true)}
          >
            <PanelLeftOpen />
          </IconButton>
        </ChatHeader>
        {error && (
          <div role="alert" className="border-warning-border border-b bg-warning-muted px-4 py-2 text-sm text-warning">
            <VisibleAgentError rawError={error} summary={errorSummary} />
          </div>
        )}
        <FileDropZone
          onDrop={isWritable ? addDraftFiles : undefined}
          hint={t('page.dropFiles')}
          className="flex min-h-0 flex-1 flex-col"
        >
          <ChatTimeline
            key={openKey}
            sessionKey={openKey}
            messages={withRegistrations(chat.messages, knowledge.registrations)}
            executionTasks={chat.executionTasks}
            loading={chat.loading}
            failure={chat.failure}
            onRetry={chat.loadHistory}
            scrollTrigger={scrollTrigger}
            hasMore={chat.hasMore}
            loadingOlder={chat.loadingOlder}
            onLoadOlder={chat.loadOlderMessages}
            onOpenExecutionTask={task.open}
            teamId={tenantId}
            onAddMediaToKnowledge={knowledge.add}
          />
          {/* Hidden instead of unmounted, so that the composer keeps its state, for example between two conversations. */}
          <Activity mode={isWritable && hasAgent ? 'visible' : 'hidden'}>
            <ChatComposer
              onSend={sendMessage}
              onAbort={() => abort(openKey, chat.activeRunId).catch(() => {})}
              isBusy={chat.isBusy}
              canAbort={chat.isAbortableRun}
              disabled={isOffline}
              agentId={agentKey || undefined}
              sessionKey={openKey || undefined}
            />
          </Activity>
          {!isWritable && <ReadOnlyNotice />}
          {isWritable && !hasAgent && <AgentPickerPrompt onSelect={chooseAgent} />}
        </FileDropZone>
      </div>
      <Suspense>
        <KnowledgeAssetDialog
          open={knowledge.asset !== null}
          onOpenChange={(isOpen) => !isOpen && knowledge.close()}
          asset={knowledge.asset}
          submitState={knowledge.registration?.state ?? 'idle'}
          errorMessage={knowledge.registration?.errorMessage}
          onSubmit={knowledge.submit}
        />
      </Suspense>
      <ExecutionTaskDrawer taskId={task.subject} open={task.isOpen} onClose={task.close} />
    </div>
  )
}

/** Calls `onChange` when the value changes, but not on mount. */
function useOnChange(value: boolean | string, onChange: () => void) {
  const last = useRef(value)
  const changed = useEffectEvent(onChange)
  useEffect(() => {
    if (value === last.current) return
    last.current = value
    changed()
  }, [value])
}

function ReadOnlyNotice() {
  const { t } = useTexts('chat')
  return (
    <p className="mx-auto mb-4 flex w-[calc(100%-2rem)] max-w-3xl items-center justify-center gap-2 rounded-lg border border-border bg-muted px-4 py-3 text-muted-foreground text-sm">
      <Eye aria-hidden className="size-4 shrink-0" />
      {t('page.readOnly')}
    </p>
  )
}
