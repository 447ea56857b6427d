import type { ChatMessage } from '../chat-message'
import type { LiveRun } from './live-run'

/**
 * The history may be loaded while a run is on and then holds a part of what the run shows. Each thing is told once: by
 * the run as long as it lasts, except that a finished step of an execution task is told by the history.
 */
export function tellOnce(messages: ChatMessage[], run: LiveRun): { messages: ChatMessage[]; run: LiveRun } {
  const { toolStream, blockReplies } = run
  if (toolStream.length === 0 && blockReplies.length === 0) return { messages, run }

  const live = new Set(toolStream.map(({ toolCallId }) => toolCallId))
  const told = new Set<string>()
  const replies = blockReplies.map(({ content }) => content)
  const others = messages.filter((message) => {
    const { role, content, toolDetails = [], activityVisibility } = message
    if (role !== 'assistant') return true
    if (activityVisibility === 'execution_activity') {
      for (const { toolCallId } of toolDetails) told.add(toolCallId)
      return true
    }
    if (toolDetails.length > 0) return !toolDetails.every(({ toolCallId }) => live.has(toolCallId))
    return !replies.includes(content)
  })
  const toolsLeft = toolStream.filter(({ toolCallId }) => !told.has(toolCallId))
  return {
    messages: others.length < messages.length ? others : messages,
    run: toolsLeft.length < toolStream.length ? { ...run, toolStream: toolsLeft } : run,
  }
}
