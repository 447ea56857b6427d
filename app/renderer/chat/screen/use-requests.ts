import { useTexts } from '@/foundation/texts/use-texts'
import { useAnnouncedNew } from '@/foundation/ui/use-announced'
import type { ChatMessage } from '../chat-message'
import { type ExecutionTaskEntry, waitingApproval } from '../run/execution-task'
import { displayLabel } from '../run/task-labels'
import { anchorOf } from '../timeline/timeline-entries'

/**
 * Says what agents may only do when somebody agrees, also what has waited since before the conversation was opened. Gives
 * back whether such a request is the last that happened there.
 */
export function useRequests(tasks: ExecutionTaskEntry[], messages: ChatMessage[]): boolean {
  const { t } = useTexts('chat')
  const asking = tasks.filter(waitingApproval)
  useAnnouncedNew(
    asking.map((entry) => {
      const { approvalId = '', reason, actionType } = waitingApproval(entry) ?? {}
      const wish = reason?.trim() || displayLabel(actionType)
      return { id: approvalId, text: `${t('executionTask.needsApproval')}: ${wish}` }
    }),
  )
  const lastWord = messages.findLastIndex(({ role }) => role === 'user')
  return asking.some((entry) => anchorOf(entry, messages) >= lastWord)
}
