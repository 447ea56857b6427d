import type { ChatMessage } from '../chat-message'
import { withDistinctIds } from '../distinct-ids'
import type { ExecutionTaskEntry } from '../run/execution-task'

/** One row of the timeline. `id` comes from what the row shows, so it stays the same while older pages arrive. */
export type TimelineEntry =
  | { id: string; kind: 'message' | 'notification'; message: ChatMessage }
  | { id: string; kind: 'merged-tools'; messages: ChatMessage[] }
  | { id: string; kind: 'execution-activity-group'; messages: ChatMessage[]; stepTitle: string }
  | { id: string; kind: 'execution-task'; task: ExecutionTaskEntry }

/** Folds messages that only call tools, or tell of one step of a task, and puts task cards after their messages. */
export function buildTimelineEntries(
  allMessages: readonly ChatMessage[],
  tasks: readonly ExecutionTaskEntry[] = [],
): TimelineEntry[] {
  const messages = allMessages.filter(({ role, content }) => !(role === 'user' && content?.startsWith('[System]')))
  const waiting = new Map(tasks.map((task) => [task, anchorOf(task, messages)]))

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
    for (const [task, anchor] of waiting) {
      if (anchor !== index) continue
      entries.push(cardOf(task))
      waiting.delete(task)
    }
  }
  closeStep()
  closeTools()
  entries.push(...[...waiting.keys()].map(cardOf))
  return withDistinctIds(entries)
}

/** One that made a picture as well is shown as a message, since the card has no room for it. */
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

/** Where a task belongs: at the message that names it, else the last one from before it began, else the last one. */
export function anchorOf({ task }: ExecutionTaskEntry, messages: readonly ChatMessage[]): number {
  const naming = messages.findIndex((message) =>
    message.execution_task_refs?.some((ref) => ref?.task_id === task.taskId),
  )
  if (naming >= 0) return naming
  const created = Date.parse(task.createdAt ?? '')
  const before = messages.findLastIndex(({ timestamp }) =>
    Number.isNaN(created) ? Number.isFinite(timestamp) : timestamp <= created,
  )
  return before >= 0 ? before : messages.length - 1
}

function cardOf(task: ExecutionTaskEntry): TimelineEntry {
  return { id: `execution-task-${task.task.taskId}`, kind: 'execution-task', task }
}

/** What a message is known by on screen, also after the history is loaded again. */
function identityOf({ created_at, timestamp, role, toolDetails, clientMessageId }: ChatMessage): string {
  return clientMessageId ?? `${created_at ?? timestamp}-${role}-${toolDetails?.[0]?.toolCallId ?? ''}`
}

/** A group may grow at either end, by an older page or by what happens next, and stays the same group. */
function groupIdOf(messages: ChatMessage[]): string {
  const known = messages.map((message) => groupIds.get(message)).find((id) => id !== undefined)
  const id = known ?? `group-${identityOf(messages[0] as ChatMessage)}`
  for (const message of messages) groupIds.set(message, id)
  return id
}

const groupIds = new WeakMap<ChatMessage, string>()
