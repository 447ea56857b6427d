import { MessagesSquare } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { LoadFailure } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Spinner } from '@/foundation/ui/spinner'
import { ImageLightboxProvider } from '@/markdown/lightbox'
import type { ChatMessage } from '../chat-message'
import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
import { isShown } from '../message-bubble'
import { useChatStore } from '../run/chat-store'
import { deduplicateRun } from '../run/deduplicate-run'
import type { ExecutionTaskEntry } from '../run/execution-task'
import { collectTimelineImages } from '../timeline-images'
import { VirtualMessages } from '../virtual-messages'
import { hasContent, useLiveRun } from './live-run'
import { buildTimelineEntries } from './timeline-entries'
import { estimateRowHeight, type TimelineItem, TimelineRow } from './timeline-row'

interface ChatTimelineProps {
  /** The open conversation, or an empty string. Use it as `key`, too: each conversation needs its own instance. */
  sessionKey: string
  messages: ChatMessage[]
  executionTasks?: ExecutionTaskEntry[]
  /** The newest page of the history is being loaded. */
  loading: boolean
  /** The error of the last attempt to load it. */
  failure?: unknown
  onRetry?: () => void
  /** Increment it with each sent message to scroll to the end. */
  scrollTrigger?: number
  hasMore?: boolean
  loadingOlder?: boolean
  onLoadOlder: () => void
  onOpenExecutionTask: (taskId: string) => void
  /** The workspace whose knowledge base receives added files. */
  teamId: string
  onAddMediaToKnowledge: AddMediaToKnowledge
}

/** The messages of one conversation, followed by the run in progress. */
export function ChatTimeline({ sessionKey, executionTasks, loading, ...props }: ChatTimelineProps) {
  const { messages, run } = deduplicateRun(props.messages, useLiveRun(sessionKey))
  const images = collectTimelineImages(props.messages)
  const entries = buildTimelineEntries(messages, executionTasks).filter(
    (entry) => entry.kind !== 'message' || isShown(entry.message),
  )
  const hasRun = run.isRunning || hasContent(run)
  const items: TimelineItem[] = hasRun ? [...entries, { id: run.id, kind: 'run', run }] : entries

  const onGrowth = (follow: () => void) =>
    useChatStore.subscribe(({ sessions }, { sessions: before }) => {
      if (sessions.get(sessionKey) !== before.get(sessionKey)) follow()
    })

  // Task cards may be loaded before the messages. They don't replace the loading state.
  const isWaiting = props.messages.length === 0 && !hasRun && (loading || !!props.failure)
  // An older page may contain something to show. It loads as soon as the top of the list is in view.
  const isEmpty = items.length === 0 && !props.hasMore
  if (isEmpty || isWaiting) {
    return <TimelinePlaceholder loading={loading} failure={props.failure} onRetry={props.onRetry} />
  }
  return (
    <ImageLightboxProvider images={images}>
      <VirtualMessages
        items={items}
        estimateHeight={estimateRowHeight}
        scrollTrigger={props.scrollTrigger}
        onGrowth={onGrowth}
        older={{
          hasMore: props.hasMore ?? false,
          loadingOlder: props.loadingOlder ?? false,
          onLoadOlder: props.onLoadOlder,
          messageCount: messages.length,
        }}
      >
        {(item) => (
          <TimelineRow
            item={item}
            teamId={props.teamId}
            onAddMediaToKnowledge={props.onAddMediaToKnowledge}
            onOpenExecutionTask={props.onOpenExecutionTask}
          />
        )}
      </VirtualMessages>
    </ImageLightboxProvider>
  )
}

function TimelinePlaceholder({
  loading,
  failure,
  onRetry,
}: Pick<ChatTimelineProps, 'loading' | 'failure' | 'onRetry'>) {
  const { t } = useTexts('chat')
  return (
    <div className="flex min-h-0 flex-1 appear-late flex-col items-center justify-center overflow-y-auto px-4">
      {loading ? (
        <span role="status">
          <Spinner className="size-5" />
          <span className="sr-only">{t('common:loading')}</span>
        </span>
      ) : failure && onRetry ? (
        <LoadFailure error={failure} onRetry={onRetry} className="max-w-md" />
      ) : (
        <EmptyState
          icon={MessagesSquare}
          title={t('timeline.emptyTitle')}
          description={t('timeline.emptyDescription')}
        />
      )}
    </div>
  )
}
