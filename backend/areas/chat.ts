import { basename } from 'node:path'
import type { ChatHistoryMessage, MediaRef } from '@/chat/chat-message'
import { isOwnWebSession, parseSessionKey } from '@/foundation/format/session-key'
import { allow, type Call, defineArea, type Handler, notFound, RequestError } from '../area'
import { type Conversation, createConversation, Run, storeMessage } from '../chat-run'
import { cancelTask, newTask, publishEvent, runTask, type Task, updateTask } from '../chat-task'
import { fileResponse, mediaRef, sampleFile, serveMedia, storeMedia, textFile } from '../media'
import { scriptFor, TASK_WORDS } from '../samples/chat-scripts'
import { OPERATIONS_KEY, sampleConversations, workspaceFiles } from '../samples/conversations'
import { movingTask, openingPlan } from '../samples/tasks'
import { endRunningTrace, recordingSend } from '../trace-recorder'
import { agents } from './agents'

export interface ChatState {
  conversations: Map<string, Conversation>
  tasks: Map<string, Task>
  /** A factor for all waiting times: 1 is as slow as a real agent, 0 skips them. Tests change it. */
  pace: number
}

type ChatCall = Call<ChatState>

/** The conversations on all channels, with simulated runs, tasks and media. */
export const chat = defineArea<ChatState>({
  name: 'chat',
  seed: (workspace) => {
    const conversations = new Map(sampleConversations(workspace).map((one) => [one.key, one]))
    const operations = conversations.get(OPERATIONS_KEY)
    const tasks = operations ? [movingTask(operations)] : []
    return { conversations, tasks: new Map(tasks.map((task) => [task.detail.task.taskId, task])), pace: 1 }
  },
  reads: {
    'chat.history': ({ state, params }) => {
      const all = state.conversations.get(params.sessionKey)?.messages ?? []
      const before = params.beforeCreatedAt
        ? all.filter((message) => (message.created_at ?? '') < params.beforeCreatedAt)
        : all
      const limit = Number(params.limit) || 50
      return { messages: before.slice(-limit), hasMore: before.length > limit }
    },
    'chat.session.status': ({ state, params }) => {
      const conversation = state.conversations.get(params.sessionKey)
      if (!conversation) return { isRunning: false }
      const { run } = conversation
      return {
        isRunning: run !== null,
        ...(run && { runId: run.id, activity: run.activity }),
        contextWindow: conversation.contextWindow,
        estimatedTokens: tokensOf(conversation),
      }
    },
    'sessions.list': ({ state, params }) => {
      const sessions = [...state.conversations.values()]
        .filter(({ agentKey }) => !params.agentId || params.agentId === agentKey)
        .filter(({ channel }) => !params.channel || params.channel === channel)
        .sort((a, b) => b.updated.localeCompare(a.updated))
      const offset = Number(params.offset) || 0
      const limit = Number(params.limit) || sessions.length
      return { sessions: sessions.slice(offset, offset + limit).map(sessionOf), total: sessions.length }
    },
    'sessions.preview': ({ state, params }) => {
      const { key, messages, summary } = conversationOf(state, params.key)
      return { key, messages, summary }
    },
    'execution.tasks.list': ({ state, params }) => ({
      tasks: [...state.tasks.values()]
        .map(({ detail }) => detail.task)
        .filter((task) => task.sessionKey === params.sessionKey),
    }),
    'execution.tasks.get-batch': ({ state, params }) => ({
      tasks: [params.taskIds].flat().flatMap((id) => state.tasks.get(id)?.detail ?? []),
    }),
    'execution.tasks.get': ({ state, params }) => taskOf(state, params.taskId).detail,
    'execution.tasks.events': ({ state, params }) => ({ events: taskOf(state, params.taskId).events }),
    'agents.workspace.list': ({ workspace: { slug } }) => ({
      files: (slug === 'lotus-coffee' ? workspaceFiles : []).map(({ path, is_dir = false, text = '' }) => ({
        name: basename(path),
        path,
        size: Buffer.byteLength(text),
        is_dir,
      })),
    }),
  },
  writes: {
    'chat.send': ownChatOnly(send),
    'chat.abort': ownChatOnly((call) => {
      const { state, params } = call
      const run = state.conversations.get(params.sessionKey)?.run
      if (!run || (params.runId && params.runId !== run.id))
        return endRunningTrace(call, params.runId) ? { stopped: true } : { notFound: true }
      run.stop()
      return { stopped: true }
    }),
    'sessions.patch': ownChatOnly(({ state, params, send }) => {
      const conversation = conversationOf(state, params.key)
      conversation.label = params.label || undefined
      send('session.updated', { sessionKey: conversation.key, label: conversation.label ?? '' })
    }),
    'sessions.reset': ownChatOnly(({ state, params }) => {
      const conversation = conversationOf(state, params.key)
      conversation.run?.stop()
      conversation.messages = []
      conversation.summary = undefined
      conversation.updated = new Date().toISOString()
    }),
    'sessions.delete': ownChatOnly(({ state, params }) => deleteConversation(state, conversationOf(state, params.key))),
    'execution.tasks.cancel': ownChatOnly((call) => {
      const task = taskOf(call.state, call.params.taskId)
      cancelTask(contextOf(call, task), task)
    }),
    'execution.tasks.resume': ownChatOnly((call) => {
      const task = taskOf(call.state, call.params.taskId)
      const { status } = task.detail.task
      if (!['blocked', 'stale'].includes(status) || task.detail.approvals.some(isPending))
        throw new RequestError('FAILED_PRECONDITION', 'The task is not waiting to be resumed')
      continueTask(call, task, 'resumed')
    }),
    'execution.tasks.approve': ownChatOnly((call) => {
      const task = decideApproval(call, 'approved')
      continueTask(call, task, 'updated')
    }),
    'execution.tasks.deny': ownChatOnly((call) => {
      const task = decideApproval(call, 'denied')
      cancelTask(contextOf(call, task), task, 'The approval was denied')
    }),
  },
  routes: {
    'POST /v1/media/upload': allow('viewer', async ({ request }) => {
      const form = await request.formData().catch(() => undefined)
      const file = form?.get('file')
      if (!(file instanceof File)) throw new RequestError('INVALID_REQUEST', 'A file is required')
      if (file.size > MAX_UPLOAD_BYTES) throw new RequestError('INVALID_REQUEST', 'The file is larger than 50 MB', 413)
      const type = file.type || 'application/octet-stream'
      const { id } = storeMedia({ name: file.name, type, bytes: new Uint8Array(await file.arrayBuffer()) })
      return { uuid: id, filename: file.name, mime_type: type }
    }),
    'GET /v1/media/proxy/:id': allow('anyone', ({ path, request }) => serveMedia(path.id ?? '', request)),
    'GET /v1/files/*path': allow('anyone', ({ path, query }) => {
      const file = workspaceFiles.find((one) => one.path === path.path && !one.is_dir)
      if (!file) throw notFound('File')
      const stored = file.sample ? sampleFile(file.sample) : textFile(basename(file.path), file.text ?? '')
      return fileResponse(stored, query.has('download'))
    }),
    'GET /v1/ui-artifacts/:name': ({ path }) => {
      if (path.name !== 'draft-post.png') throw notFound('Screenshot')
      return fileResponse(sampleFile(path.name))
    },
  },
})

export function deleteConversation({ conversations }: ChatState, conversation: Conversation) {
  conversation.run?.stop()
  // A web chat visitor may still refer to this conversation.
  conversation.messages = []
  conversations.delete(conversation.key)
}

/** Allows viewers to use a handler too, but only for their own conversations. */
function ownChatOnly(handler: Handler<ChatState>): Handler<ChatState> {
  return allow('viewer', (call) => {
    const { sessionKey, key, taskId } = call.params
    const sessionOfRequest = call.state.tasks.get(taskId)?.detail.task.sessionKey ?? sessionKey ?? key ?? ''
    if (call.role === 'viewer' && !isOwnWebSession(sessionOfRequest, call.user.id))
      throw new RequestError('FORBIDDEN', 'This conversation belongs to another user')
    return handler(call)
  })
}

/**
 * Stores the user's message and plays the agent's run. Resolves when the run has ended. A message during a run is
 * answered after it.
 */
async function send(call: ChatCall) {
  const { state, params, user } = call
  const message = String(params.message ?? '')
  const conversation = state.conversations.get(params.sessionKey) ?? newConversation(call)
  storeMessage(conversation, {
    role: 'user',
    content: message,
    ...(params.media?.length && { media_refs: params.media.map(({ id }: MediaRef) => mediaRef(id)) }),
    ...(params.mentions?.length && { mentions: params.mentions }),
  })
  conversation.metadata.username ??= user.name
  notifyNewMessage(call, conversation)

  await queueRun(call, conversation, async () => {
    const run = new Run({ conversation, send: recordingSend(call), pace: state.pace })
    const isTask = TASK_WORDS.test(message)
    const outcome = await run.play((run) =>
      isTask ? beginTask(call, conversation, run, message) : scriptFor(message)(run, message),
    )
    if (outcome !== 'failed') notifyNewMessage(call, conversation)
  })
}

function newConversation({ state, params, stateOf, send }: ChatCall): Conversation {
  const { agentId: agentKey } = parseSessionKey(params.sessionKey)
  const agent = stateOf(agents).agents.find((one) => one.agent_key === (agentKey || params.agentId))
  if (!agent) throw notFound('Agent')
  const title = String(params.message ?? '')
    .replace(/\s+/g, ' ')
    .slice(0, 48)
    .trim()
  const conversation = createConversation({
    key: params.sessionKey,
    agentKey: agent.agent_key,
    agentName: agent.display_name,
    channel: 'ws',
    metadata: { chat_title: title },
  })
  state.conversations.set(conversation.key, conversation)
  if (title) send('session.updated', { sessionKey: conversation.key, label: title })
  return conversation
}

/** Notifies all clients of a new message in a conversation. */
function notifyNewMessage({ send }: ChatCall, { key }: Conversation) {
  send('chat', { type: 'message', sessionKey: key })
}

/**
 * Queues a run, because the runs of a conversation must not overlap. Queued runs are dropped if the conversation is
 * deleted.
 */
function queueRun({ state }: ChatCall, conversation: Conversation, work: () => Promise<void>): Promise<void> {
  const done = conversation.idle.then(() => (state.conversations.has(conversation.key) ? work() : undefined))
  conversation.idle = done.catch(() => {})
  return done
}

async function beginTask(call: ChatCall, conversation: Conversation, run: Run, goal: string) {
  await run.think('This takes several steps and costs money, so it should be a task with an approval.')
  const task = newTask(conversation, goal, openingPlan)
  const { taskId } = task.detail.task
  call.state.tasks.set(taskId, task)
  publishEvent(call, task, 'created', 'The task was admitted')
  run.setDetails({ execution_task_refs: [{ task_id: taskId }] })
  await run.say("I made a task of it and begin right away. I'll ask you before anything is paid.")
  void queueRun(call, conversation, () => runTask(contextOf(call, task), task))
}

function continueTask(call: ChatCall, task: Task, event: string) {
  const context = contextOf(call, task)
  task.detail.blocker = null
  updateTask(task, { status: 'in_progress' })
  publishEvent(context, task, event)
  void queueRun(call, context.conversation, () => runTask(context, task))
}

function decideApproval({ state, params }: ChatCall, decision: 'approved' | 'denied'): Task {
  const task = taskOf(state, params.taskId)
  const approval = task.detail.approvals.find((one) => one.approvalId === params.approvalId && isPending(one))
  if (!approval) throw new RequestError('FAILED_PRECONDITION', 'This approval is no longer open')
  if (approval.actionDigest !== params.expectedActionDigest)
    throw new RequestError('FAILED_PRECONDITION', 'The action has changed since it was shown')
  approval.status = decision
  return task
}

function isPending({ status }: { status: string }): boolean {
  return status === 'pending'
}

function contextOf(call: ChatCall, { detail }: Task) {
  const { state } = call
  return { conversation: conversationOf(state, detail.task.sessionKey), send: recordingSend(call), pace: state.pace }
}

function conversationOf(state: ChatState, key: string | undefined): Conversation {
  const conversation = state.conversations.get(key ?? '')
  if (!conversation) throw notFound('Conversation')
  return conversation
}

function taskOf(state: ChatState, id: string): Task {
  const task = state.tasks.get(id)
  if (!task) throw notFound('Execution task')
  return task
}

function sessionOf(conversation: Conversation) {
  const { key, label, agentName, teamName, channel, messages, updated, contextWindow, compactionCount, metadata } =
    conversation
  const tokens = tokensOf(conversation)
  return {
    key,
    label,
    agentName,
    teamName,
    channel,
    messageCount: messages.length,
    updated,
    contextWindow,
    estimatedTokens: tokens,
    compactionCount,
    inputTokens: tokens * 9,
    outputTokens: Math.round(tokens * 0.6),
    metadata,
  }
}

/** Estimates the tokens, with four characters per token. */
function tokensOf({ messages, otherTokens }: Conversation): number {
  return Math.round(messages.reduce((sum, message) => sum + sizeOf(message) / 4, otherTokens))
}

function sizeOf({ content, thinking = '', tool_calls }: ChatHistoryMessage): number {
  return content.length + thinking.length + (tool_calls ? JSON.stringify(tool_calls).length : 0)
}

const MAX_UPLOAD_BYTES = 50 * 1024 * 1024
