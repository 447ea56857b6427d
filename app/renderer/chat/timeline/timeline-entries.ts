import type { ChatMessage } from '../chat-message'
import type { ExecutionTaskEntry } from '../run/execution-task'
import { withUniqueIds } from '../unique-ids'

/** One row of the timeline. `id` is derived from the content, so it stays the same while older pages are loaded. */
export type TimelineEntry =
  | { id: string; kind: 'message' | 'notification'; message: ChatMessage }
  | { id: string; kind: 'merged-tools'; messages: ChatMessage[] }
  | { id: string; kind: 'execution-activity-group'; messages: ChatMessage[]; stepTitle: string }
  | { id: string; kind: 'execution-task'; task: ExecutionTaskEntry }

/** Converts messages to rows: groups tool calls and the messages of a task step, and adds the cards of tasks. */
export function buildTimelineEntries(
  allMessages: readonly ChatMessage[],
  tasks: readonly ExecutionTaskEntry[] = [],
): TimelineEntry[] {
  const messages = allMessages.filter(({ role, content }) => !(role === 'user' && content?.startsWith('[System]')))
  const unplacedTasks = new Map(tasks.map((task) => [task, anchorOf(task, messages)]))

  const entries: TimelineEntry[] = []
  let tools: ChatMessage[] = []
  let step: ChatMessage[] = []
  const closeTools = () => {
    if (tools.length) entries.push({ id: groupIdOf(tools), kind: 'merged-tools', messages: tools })
    tools = []
  }
  const closeStep = () => {
    const [first] = step
    if (first) {
      const stepTitle = first.executionActivityStepTitle ?? ''
      entries.push({ id: groupIdOf(step), kind: 'execution-activity-group', messages: step, stepTitle })
    }
    step = []
  }

  for (const [index, message] of messages.entries()) {
    if (isStepActivity(message)) {
      if (step[0] && stepKeyOf(step[0]) !== stepKeyOf(message)) closeStep()
      step.push(message)
      continue
    }
    closeStep()
    if (!message.isNotification && isToolOnlyMessage(message)) {
      tools.push(message)
    } else {
      closeTools()
      entries.push({ id: identityOf(message), kind: message.isNotification ? 'notification' : 'message', message })
    }
    for (const [task, anchor] of unplacedTasks) {
      if (anchor !== index) continue
      entries.push(cardOf(task))
      unplacedTasks.delete(task)
    }
  }
  closeStep()
  closeTools()
  entries.push(...[...unplacedTasks.keys()].map(cardOf))
  return withUniqueIds(entries)
}

/** A message with media isn't grouped, because the card of tool calls can't show media. */
function isToolOnlyMessage({ role, content, toolDetails, tool_calls, mediaItems }: ChatMessage): boolean {
  const calledTools = !!(toolDetails?.length || tool_calls?.length)
  return role === 'assistant' && !content?.trim() && calledTools && !mediaItems?.length
}

function isStepActivity(message: ChatMessage): boolean {
  if (message.isNotification && message.notificationType === 'execution-activity') return true
  return message.activityVisibility === 'execution_activity' && isToolOnlyMessage(message)
}

function stepKeyOf({ executionActivityStepKey }: ChatMessage): string {
  return executionActivityStepKey ?? ''
}

/**
 * The index of the message that a task follows: the one that refers to it, else the last one from before the task was
 * created, else the last one.
 */
export function anchorOf({ task }: ExecutionTaskEntry, messages: readonly ChatMessage[]): number {
  const referring = messages.findIndex((message) =>
    message.execution_task_refs?.some((ref) => ref?.task_id === task.taskId),
  )
  if (referring >= 0) return referring
  const created = Date.parse(task.createdAt ?? '')
  const before = messages.findLastIndex(({ timestamp }) =>
    Number.isNaN(created) ? Number.isFinite(timestamp) : timestamp <= created,
  )
  return before >= 0 ? before : messages.length - 1
}

function cardOf(task: ExecutionTaskEntry): TimelineEntry {
  return { id: `execution-task-${task.task.taskId}`, kind: 'execution-task', task }
}

/** Identifies a message on screen. Reloading the history doesn't change it. */
function identityOf({ created_at, timestamp, role, toolDetails, clientMessageId }: ChatMessage): string {
  return clientMessageId ?? `${created_at ?? timestamp}-${role}-${toolDetails?.[0]?.toolCallId ?? ''}`
}

/** A group can grow at both ends, by an older page or a new message, but keeps its id. */
function groupIdOf(messages: ChatMessage[]): string {
  const known = messages.map((message) => groupIds.get(message)).find((id) => id !== undefined)
  const id = known ?? `group-${identityOf(messages[0] as ChatMessage)}`
  for (const message of messages) groupIds.set(message, id)
  return id
}

const groupIds = new WeakMap<ChatMessage, string>()
