import { useQuery, useQueryClient } from '@tanstack/react-query'
import { invalidateCoalesced } from '@/foundation/cache/invalidate-coalesced'
import type { GatewayMethod } from '@/foundation/connection/gateway-methods'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { fetchAllPages } from '@/foundation/data/fetch-all-pages'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import {
  type ExecutionTaskDetail,
  type ExecutionTaskEntry,
  type ExecutionTaskEvent,
  type ExecutionTaskEventPayload,
  pendingApproval,
  type TaskAction,
} from './execution-task'

const taskKey = (taskId: string) => ['execution-task', taskId]

/** Loads a task with all of its events, and refetches it when it changes. */
export function useExecutionTask(taskId: string) {
  const ws = useWs()
  const cache = useQueryClient()
  const queryKey = taskKey(taskId)
  const query = useQuery({
    queryKey,
    retry: false,
    staleTime: 0,
    gcTime: 0,
    queryFn: async () => {
      const [detail, events] = await Promise.all([
        ws.call<ExecutionTaskDetail>('execution.tasks.get', { taskId }),
        fetchAllPages(
          async (request) => {
            const params = { taskId, ...request }
            const response = await ws.call<{ events?: ExecutionTaskEvent[] } | null>('execution.tasks.events', params)
            return { items: response?.events ?? [] }
          },
          ({ eventId }) => eventId,
          100,
        ),
      ])
      return { ...detail, events }
    },
  })
  useWsEvent('*', (name, payload) => {
    const isThisTask = (payload as ExecutionTaskEventPayload | null)?.task_id === taskId
    if (isThisTask && name.startsWith('execution.task.')) void invalidateCoalesced(cache, queryKey)
  })
  return query
}

const METHODS: Record<TaskAction, GatewayMethod> = {
  cancel: 'execution.tasks.cancel',
  resume: 'execution.tasks.resume',
  approve: 'execution.tasks.approve',
  deny: 'execution.tasks.deny',
}

/** Cancels or resumes a task, or approves or denies the action that it waits for. */
export function useTaskAction(entry: ExecutionTaskEntry) {
  const { t } = useTexts('chat')
  const { taskId } = entry.task
  return useAppMutation({
    // The task's card and its drawer offer the same actions.
    mutationKey: ['execution-task', taskId],
    mutationFn: (action: TaskAction, { ws }) => {
      const approval = action === 'approve' || action === 'deny' ? pendingApproval(entry) : undefined
      const decision = approval && { approvalId: approval.approvalId, expectedActionDigest: approval.actionDigest }
      return ws.call(METHODS[action], { taskId, ...decision })
    },
    invalidates: [taskKey(taskId)],
    successToast: t('executionTask.toast.updated'),
    errorToast: t('executionTask.toast.updateFailed'),
  })
}
