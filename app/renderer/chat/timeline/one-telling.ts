import type { ChatMessage } from '../chat-message'
import type { LiveRun } from './live-run'

/**
 * The history may be loaded while a run is on and then holds a part of what the run shows. Each thing is told once: by
 * the run as long as it is shown, except that what is done of an execution task is told by the history.
 */
export function tellOnce(messages: ChatMessage[], runs: LiveRun[]): { messages: ChatMessage[]; runs: LiveRun[] } {
  const live = new Set(runs.flatMap(({ toolStream }) => toolStream.map(({ toolCallId }) => toolCallId)))
  const replies = new Set(runs.flatMap(({ blockReplies }) => blockReplies.map(({ content }) => content)))
  if (live.size + replies.size === 0) return { messages, runs }

  const told = new Set<string>()
  const others = messages.filter(({ role, content, toolDetails = [], activityVisibility }) => {
    if (role !== 'assistant') return true
    const isStep = activityVisibility === 'execution_activity'
    if (isStep && toolDetails.every(({ phase }) => phase !== 'calling')) {
      for (const { toolCallId } of toolDetails) told.add(toolCallId)
      return true
    }
    if (toolDetails.length > 0) return !toolDetails.every(({ toolCallId }) => live.has(toolCallId))
    return !replies.has(content)
  })
  return {
    messages: others.length < messages.length ? others : messages,
    runs: runs.map((run) => {
      const toolStream = run.toolStream.filter(({ toolCallId }) => !told.has(toolCallId))
      return toolStream.length < run.toolStream.length ? { ...run, toolStream } : run
    }),
  }
}
