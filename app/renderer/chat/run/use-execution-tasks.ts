import { useEffect, useEffectEvent } from 'react'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import type { ChatHistoryMessage } from '../chat-message'
import { readSession, useChatStore, useSessionField } from './chat-store'
import {
  collectTaskRefs,
  type ExecutionTask,
  type ExecutionTaskDetail,
  type ExecutionTaskEntry,
  type ExecutionTaskEventPayload,
  isSessionTaskEvent,
  taskAfterEvent,
} from './execution-task'

/** Keeps the execution tasks of the open conversation current in the chat store. */
export function useExecutionTasks(sessionKey: string, history: ChatHistoryMessage[], connected: boolean) {
  const ws = useWs()
  const executionTaskMap = useSessionField(sessionKey, 'executionTasks')

  const refreshExecutionTasks = async () => {
    if (!ws.isConnected || !sessionKey) return
    try {
      const params = { sessionKey, limit: 50, offset: 0 }
      const { tasks } = await ws.call<{ tasks?: ExecutionTask[] | null }>('execution.tasks.list', params)
      putTasks(sessionKey, normalizeRows(tasks, {}), (task, stored) => ({ steps: [], ...stored, task }))
    } catch {
      // The tasks stay as they are until the next event or connection.
    }
  }
  const fetchDetails = async (taskIds: string[]) => {
    if (!ws.isConnected || !sessionKey || !taskIds.length) return
    try {
      const response = await ws.call<{ tasks?: ExecutionTaskDetail[] | null }>('execution.tasks.get-batch', {
        taskIds,
      })
      const details = new Map(
        normalizeRows(response.tasks, { steps: [] }).map((detail) => [detail.task.taskId, detail]),
      )
      const tasks = [...details.values()].map((detail) => detail.task)
      putTasks(sessionKey, tasks, (task) => details.get(task.taskId) as ExecutionTaskDetail)
    } catch {
      // The details, too, stay as they are until the next event or connection.
    }
  }

  const refresh = useEffectEvent(refreshExecutionTasks)
  const fetchReferenced = useEffectEvent((messages: ChatHistoryMessage[]) => fetchDetails(collectTaskRefs(messages)))
  useEffect(() => {
    if (connected && sessionKey) void refresh()
  }, [connected, sessionKey])
  useEffect(() => {
    if (connected) void fetchReferenced(history)
  }, [connected, history])

  useWsEvent('*', (name, payload) => {
    if (!name.startsWith('execution.task.')) return
    const event = payload as ExecutionTaskEventPayload | null
    const taskId = event?.task_id?.trim()
    if (!event || !taskId || !isSessionTaskEvent(event, sessionKey)) return
    void refreshExecutionTasks()
    const stored = readSession(sessionKey).executionTasks.get(taskId)
    putTasks(sessionKey, [taskAfterEvent(taskId, event, stored?.task)], (task) => ({ steps: [], ...stored, task }))
    if (collectTaskRefs(history).includes(taskId)) void fetchDetails([taskId])
  })

  return { executionTasks: [...executionTaskMap.values()], executionTaskMap, refreshExecutionTasks }
}

/** Updates these tasks in the store's latest state, and leaves all others unchanged. */
function putTasks(
  sessionKey: string,
  tasks: ExecutionTask[],
  entryOf: (task: ExecutionTask, stored: ExecutionTaskEntry | undefined) => ExecutionTaskEntry,
) {
  if (!tasks.length) return
  const entries = new Map(readSession(sessionKey).executionTasks)
  for (const task of tasks) entries.set(task.taskId, entryOf(task, entries.get(task.taskId)))
  useChatStore.getState().setSessionExecutionTasks(sessionKey, entries)
}
