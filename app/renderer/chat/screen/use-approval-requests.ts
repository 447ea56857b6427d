import { useTexts } from '@/foundation/texts/use-texts'
import { useAnnouncedNew } from '@/foundation/ui/use-announced'
import type { ChatMessage } from '../chat-message'
import { type ExecutionTaskEntry, waitingApproval } from '../run/execution-task'
import { displayLabel } from '../run/task-labels'
import { anchorOf } from '../timeline/timeline-entries'

/**
 * Announces the actions that agents need approval for, including requests from before the conversation was opened.
 * Returns whether such a request follows the user's last message.
 */
export function useApprovalRequests(tasks: ExecutionTaskEntry[], messages: ChatMessage[]): boolean {
  const { t } = useTexts('chat')
  const waiting = tasks.filter(waitingApproval)
  useAnnouncedNew(
    waiting.map((entry) => {
      const { approvalId = '', reason, actionType } = waitingApproval(entry) ?? {}
      const action = reason?.trim() || displayLabel(actionType)
      return { id: approvalId, text: `${t('executionTask.needsApproval')}: ${action}` }
    }),
  )
  const lastUserMessage = messages.findLastIndex(({ role }) => role === 'user')
  return waiting.some((entry) => anchorOf(entry, messages) >= lastUserMessage)
}
