import { serverTime } from '@/foundation/connection/server-clock'
import { replaceClosed } from '@/foundation/format/replace-closed'
import { fileNameOf } from '@/markdown/file-links'
import type {
  ChatHistoryMessage,
  ChatMessage,
  GeneratedMedia,
  HistoryMention,
  MediaItem,
  MediaRef,
  MessageMention,
  ToolDetail,
} from './chat-message'
import { collapseBlankLines } from './message/collapse-blank-lines'

/** What stands before the machine-readable result of a step of an execution task. */
export const EXECUTION_STEP_RESULT = 'EXECUTION_STEP_RESULT:'

/**
 * Turns stored messages into displayed ones: the results of tools move into the calls they answer. Who adapts a growing
 * list again and again gives the same `known` each time; then only what is new is worked out.
 */
export function adaptHistoryMessages(history: readonly ChatHistoryMessage[], known?: KnownTurns): ChatMessage[] {
  const answers = new Map<string, ChatHistoryMessage>()
  const calls = new Set<string>()
  for (const message of history) {
    if (message.role === 'tool' && message.tool_call_id) answers.set(message.tool_call_id, message)
    if (message.role === 'assistant') for (const call of message.tool_calls ?? []) calls.add(call.id)
  }

  const now = serverTime()
  const adapted: ChatMessage[] = []
  for (const [index, message] of history.entries()) {
    const found = known?.get(message)
    if (found && hasSameAnswers(found, message, answers)) {
      adapted.push(found.turn)
      continue
    }
    const timestamp = historyTimestamp(message, index, history.length, now)
    if (message.role !== 'tool') {
      const turn = adaptTurn(message, answers, timestamp)
      if (message.created_at) known?.set(message, { turn, answers: answersTo(message, answers) })
      adapted.push(turn)
    } else if (!message.tool_call_id || !calls.has(message.tool_call_id))
      adapted.push(adaptLoneResult(message, index, timestamp))
  }
  return adapted
}

/** Turns adapted before, by their stored message, with the results that went into them. */
export type KnownTurns = WeakMap<ChatHistoryMessage, { turn: ChatMessage; answers: Answer[] }>
type Answer = ChatHistoryMessage | undefined

export function adaptMediaRef(ref: MediaRef): MediaItem {
  const viewUrl = [ref.view_url, ref.path].map((address) => address?.trim()).find(isSignedMediaUrl)
  const downloadUrl = [ref.download_url?.trim()].find(isSignedMediaUrl)
  const isAvailable = ref.status === 'available' && !!viewUrl && !!downloadUrl
  return {
    id: ref.id,
    path: isAvailable ? viewUrl : '',
    ...(isAvailable && { viewUrl, downloadUrl }),
    status: isAvailable ? 'available' : 'missing',
    mimeType: ref.mime_type,
    fileName: mediaFileName(ref),
    size: ref.size,
    kind: ref.kind || 'document',
    ...(ref.prompt && { prompt: ref.prompt }),
  }
}

export function stripMediaTags(text: string): string {
  return collapseBlankLines(replaceClosed(text, '>', MEDIA_TAG, () => ''))
}

const MEDIA_TAG = /<media:(?:image|video|audio|voice|document|animation)\b[^>]*>/g

/** A backend address that carries its own permission; nothing else is ever shown or downloaded as media. */
function isSignedMediaUrl(address: string | undefined): address is string {
  return !!address && /^\/v1\/(?:media\/proxy|files)\//.test(address) && /[?&]ft=[^&\s]/.test(address)
}

function answersTo(message: ChatHistoryMessage, answers: Map<string, ChatHistoryMessage>): Answer[] {
  return message.tool_calls?.map((call) => answers.get(call.id)) ?? []
}

function hasSameAnswers(
  found: { answers: Answer[] },
  message: ChatHistoryMessage,
  answers: Map<string, ChatHistoryMessage>,
): boolean {
  return !found.answers.length || answersTo(message, answers).every((answer, at) => answer === found.answers[at])
}

function adaptTurn(message: ChatHistoryMessage, answers: Map<string, ChatHistoryMessage>, timestamp: number) {
  const { mentions, ...stored } = message
  const isAssistant = message.role === 'assistant'
  const toolCalls = (isAssistant && message.tool_calls) || []
  const generated = (isAssistant && message.generated_media) || []
  const turn: ChatMessage = {
    ...stored,
    content: stripExecutionStepResult(stripMediaTags(message.content ?? '')),
    timestamp,
    activityVisibility: message.visibility,
    executionActivityStepKey: message.execution_step_key,
    executionActivityStepTitle: message.execution_step_title,
  }
  if (message.visibility === 'execution_activity' && isAssistant) {
    turn.executionActivityKind = toolCalls.length ? 'tool' : 'reasoning'
    if (!toolCalls.length) {
      turn.isNotification = true
      turn.notificationType = 'execution-activity'
    }
  }
  if (message.media_refs?.length) turn.mediaItems = message.media_refs.map(adaptMediaRef)
  if (mentions?.length) turn.mentions = mentions.flatMap(adaptMention)
  if (toolCalls.length || generated.length) {
    turn.toolDetails = [
      ...toolCalls.map((call) =>
        buildToolDetail(call.id, call.name || 'tool', answers.get(call.id), call.arguments, timestamp),
      ),
      ...generated.map((media) => generatedMediaToToolDetail(media, timestamp, message.media_refs?.length ?? 0)),
    ]
  }
  return turn
}

/** A tool's result whose call is not in the list, since it lies on an older page or was never stored. */
function adaptLoneResult(message: ChatHistoryMessage, index: number, timestamp: number): ChatMessage {
  const callId = message.tool_call_id || `orphan-tool-${index}`
  return {
    role: 'assistant',
    content: '',
    timestamp,
    toolDetails: [buildToolDetail(callId, inferToolName(message), message, undefined, timestamp)],
  }
}

function buildToolDetail(
  toolCallId: string,
  name: string,
  answer: ChatHistoryMessage | undefined,
  args: Record<string, unknown> | undefined,
  timestamp: number,
): ToolDetail {
  const phase = !answer ? 'calling' : answer.is_error === true ? 'error' : 'completed'
  return {
    toolCallId,
    runId: '',
    name,
    phase,
    startedAt: timestamp,
    updatedAt: timestamp,
    arguments: args,
    result: answer?.content,
    errorContent: phase === 'error' ? answer?.content : undefined,
    uiArtifacts: answer?.ui_artifacts,
  }
}

/** Older servers stored a tool's result without its name, but wrote "name: …" or "name failed: …" into the text. */
function inferToolName(message: ChatHistoryMessage): string {
  const name = message.name?.trim()
  if (name) return name
  const start = /^([a-z][a-z0-9_]*)( failed)?:/i.exec((message.content ?? '').trim())
  const found = start?.[1]
  return found && (start[2] || found.toLowerCase() !== 'media') ? found : 'tool'
}

function generatedMediaToToolDetail(media: GeneratedMedia, timestamp: number, mediaCount: number): ToolDetail {
  const kind = media.kind || 'media'
  const ids = (media.media_ref_ids ?? []).filter(Boolean)
  const count = ids.length || mediaCount || 1
  const args = {
    ...given('prompt', media.prompt?.trim()),
    ...given('mode', media.mode?.trim()),
    ...given('source', media.source?.trim()),
    ...given('reference_count', Number(media.reference_count) > 0 && media.reference_count),
    ...given('media_ref_ids', ids.length > 0 && ids),
  }
  const result = count === 1 ? `Generated 1 ${kind} artifact.` : `Generated ${count} ${kind} artifacts.`
  const isFailed = media.status === 'error'
  return {
    toolCallId: media.id?.trim() || `generated-media-${timestamp}`,
    runId: '',
    name: media.tool_name?.trim() || media.source?.trim() || `${kind}_generation`,
    phase: isFailed ? 'error' : 'completed',
    startedAt: timestamp,
    updatedAt: timestamp,
    arguments: Object.keys(args).length ? args : undefined,
    result,
    errorContent: isFailed ? result : undefined,
  }
}

function adaptMention(mention: HistoryMention): MessageMention[] {
  const path = (mention.path || mention.id || '').trim()
  const id = (mention.id || path).trim()
  if (!id && !path) return []
  return [
    {
      id: id || path,
      path: path || id,
      label: mention.label?.trim() || path || id,
      source: mention.source === 'vault' ? 'vault' : 'workspace',
      kind: mention.kind === 'folder' ? 'folder' : 'file',
    },
  ]
}

function stripExecutionStepResult(text: string): string {
  const marker = text.lastIndexOf(EXECUTION_STEP_RESULT)
  return (marker < 0 ? text : text.slice(0, marker)).trim()
}

/** Undated messages get times one second apart that end just before now, so that they keep their order. */
function historyTimestamp(message: ChatHistoryMessage, index: number, count: number, now: number): number {
  return message.created_at ? Date.parse(message.created_at) : now - (count - index) * 1000
}

function mediaFileName(ref: MediaRef): string {
  if (ref.file_name != null) return ref.file_name
  const name = fileNameOf(ref.view_url ?? ref.path ?? '')
  const isMachineMade = /^(?:[0-9a-f]{8}-(?:[0-9a-f]{4}-){3}[0-9a-f]{12}$|upload_\d)/i.test(name)
  if (name && !isMachineMade) return name
  return ref.id ? `file-${ref.id.slice(0, 8)}` : 'file'
}

function given(name: string, value: unknown): Record<string, unknown> {
  return value ? { [name]: value } : {}
}
