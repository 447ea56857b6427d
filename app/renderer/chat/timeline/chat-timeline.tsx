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
import { ScrollingRows } from '../scrolling-rows'
import { collectTimelineImages } from '../timeline-images'
import { hasContent, useLiveRun } from './live-run'
import { buildTimelineEntries } from './timeline-entries'
import { estimateRowHeight, type TimelineItem, TimelineRow } from './timeline-row'

interface ChatTimelineProps {
  /** The conversation whose run is shown; empty for none. Another one needs another instance. */
  sessionKey: string
  messages: ChatMessage[]
  executionTasks?: ExecutionTaskEntry[]
  /** The newest page of the history is being fetched. */
  loading: boolean
  /** Why that failed, if it did. */
  failure?: unknown
  onRetry?: () => void
  /** Raised with every send, which brings the view to the newest message. */
  scrollTrigger?: number
  hasMore?: boolean
  loadingOlder?: boolean
  onLoadOlder: () => void
  onOpenExecutionTask: (taskId: string) => void
  /** The workspace whose knowledge base receives added files. */
  teamId: string
  onAddMediaToKnowledge: AddMediaToKnowledge
}

/** One conversation, with the run in progress at its end. */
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

  // The cards of tasks may be there before the messages, which they can't stand in for.
  const isWaiting = props.messages.length === 0 && !hasRun && (loading || !!props.failure)
  // There may be something to show on an older page, which loads as soon as its place is in view.
  const isEmpty = items.length === 0 && !props.hasMore
  if (isEmpty || isWaiting) {
    return <Nothing loading={loading} failure={props.failure} onRetry={props.onRetry} />
  }
  return (
    <ImageLightboxProvider images={images}>
      <ScrollingRows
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
      </ScrollingRows>
    </ImageLightboxProvider>
  )
}

function Nothing({ loading, failure, onRetry }: Pick<ChatTimelineProps, 'loading' | 'failure' | 'onRetry'>) {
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
