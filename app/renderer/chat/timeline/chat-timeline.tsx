import { MessagesSquare } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Spinner } from '@/foundation/ui/spinner'
import type { ChatMessage } from '../chat-message'
import { ImageLightboxProvider } from '../lightbox'
import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
import type { ExecutionTaskEntry } from '../run/execution-task'
import { hasContent, useLiveRun } from './live-run'
import { tellOnce } from './one-telling'
import { ScrollingRows } from './scrolling-rows'
import { buildTimelineEntries } from './timeline-entries'
import { collectTimelineImages } from './timeline-images'
import type { TimelineItem } from './timeline-row'

export interface ChatTimelineProps {
  /** The conversation whose run is shown; empty for none. Another one needs another instance. */
  sessionKey: string
  messages: ChatMessage[]
  executionTasks?: ExecutionTaskEntry[]
  /** The newest page of the history is being fetched. */
  loading: boolean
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
  const { messages, run } = tellOnce(props.messages, useLiveRun(sessionKey))
  const images = collectTimelineImages(props.messages)
  const entries = buildTimelineEntries(messages, executionTasks)
  const showsRun = run.isRunning || hasContent(run)
  const items: TimelineItem[] = showsRun ? [...entries, { id: 'run', kind: 'run' }] : entries

  if (items.length === 0) return <Nothing loading={loading} />
  return (
    <ImageLightboxProvider images={images}>
      <ScrollingRows
        items={items}
        scrollTrigger={props.scrollTrigger ?? 0}
        older={{
          hasMore: props.hasMore ?? false,
          loadingOlder: props.loadingOlder ?? false,
          onLoadOlder: props.onLoadOlder,
          messageCount: messages.length,
        }}
        context={{
          run,
          teamId: props.teamId,
          onAddMediaToKnowledge: props.onAddMediaToKnowledge,
          onOpenExecutionTask: props.onOpenExecutionTask,
        }}
      />
    </ImageLightboxProvider>
  )
}

function Nothing({ loading }: { loading: boolean }) {
  const { t } = useTexts('chat')
  return (
    <div className="flex min-h-0 flex-1 flex-col items-center justify-center overflow-y-auto">
      {loading ? (
        <span role="status" className="appear-late">
          <Spinner className="size-5" />
          <span className="sr-only">{t('common:loading')}</span>
        </span>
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
