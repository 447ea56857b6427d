import { serverTime } from '@/foundation/connection/server-clock'
import { safeReplace } from '@/foundation/format/safe-replace'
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

/** Precedes the machine-readable result of a step of an execution task. */
export const EXECUTION_STEP_RESULT = 'EXECUTION_STEP_RESULT:'

/**
 * Converts stored messages to displayed ones. Each tool result is merged into the call that it belongs to. To convert a
 * growing list repeatedly, pass the same `known` cache each time: then only new messages are converted.
 */
export function adaptHistoryMessages(history: readonly ChatHistoryMessage[], known?: KnownTurns): ChatMessage[] {
  const results = new Map<string, ChatHistoryMessage>()
  const calls = new Set<string>()
  for (const message of history) {
    if (message.role === 'tool' && message.tool_call_id) results.set(message.tool_call_id, message)
    if (message.role === 'assistant') for (const call of message.tool_calls ?? []) calls.add(call.id)
  }

  const now = serverTime()
  const adapted: ChatMessage[] = []
  for (const [index, message] of history.entries()) {
    const found = known?.get(message)
    if (found && hasSameResults(found, message, results)) {
      adapted.push(found.turn)
      continue
    }
    const timestamp = historyTimestamp(message, index, history.length, now)
    if (message.role !== 'tool') {
      const turn = adaptTurn(message, results, timestamp)
      if (message.created_at) known?.set(message, { turn, results: resultsOf(message, results) })
      adapted.push(turn)
    } else if (!message.tool_call_id || !calls.has(message.tool_call_id))
      adapted.push(adaptOrphanedResult(message, index, timestamp))
  }
  return adapted
}

/** Converted messages by their stored message, with the tool results that were merged into them. */
export type KnownTurns = WeakMap<ChatHistoryMessage, { turn: ChatMessage; results: ToolResult[] }>
type ToolResult = ChatHistoryMessage | undefined

export function adaptMediaRef(ref: MediaRef): MediaItem {
  const viewUrl = [ref.view_url, ref.path].map((url) => url?.trim()).find(isSignedMediaUrl)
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
  return collapseBlankLines(safeReplace(text, '>', MEDIA_TAG, () => ''))
}

const MEDIA_TAG = /<media:(?:image|video|audio|voice|document|animation)\b[^>]*>/g

/** Whether this is a signed URL of the backend. No other URL is ever shown or downloaded as media. */
function isSignedMediaUrl(url: string | undefined): url is string {
  return !!url && /^\/v1\/(?:media\/proxy|files)\//.test(url) && /[?&]ft=[^&\s]/.test(url)
}

function resultsOf(message: ChatHistoryMessage, results: Map<string, ChatHistoryMessage>): ToolResult[] {
  return message.tool_calls?.map((call) => results.get(call.id)) ?? []
}

function hasSameResults(
  found: { results: ToolResult[] },
  message: ChatHistoryMessage,
  results: Map<string, ChatHistoryMessage>,
): boolean {
  return !found.results.length || resultsOf(message, results).every((result, at) => result === found.results[at])
}

function adaptTurn(message: ChatHistoryMessage, results: Map<string, ChatHistoryMessage>, timestamp: number) {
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
        buildToolDetail(call.id, call.name || 'tool', results.get(call.id), call.arguments, timestamp),
      ),
      ...generated.map((media) => generatedMediaToToolDetail(media, timestamp, message.media_refs?.length ?? 0)),
    ]
  }
  return turn
}

/** A tool result whose call isn't in the list: the call is on an older page or was never stored. */
function adaptOrphanedResult(message: ChatHistoryMessage, index: number, timestamp: number): ChatMessage {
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
  result: ChatHistoryMessage | undefined,
  args: Record<string, unknown> | undefined,
  timestamp: number,
): ToolDetail {
  const phase = !result ? 'calling' : result.is_error === true ? 'error' : 'completed'
  return {
    toolCallId,
    runId: '',
    name,
    phase,
    startedAt: timestamp,
    updatedAt: timestamp,
    arguments: args,
    result: result?.content,
    errorContent: phase === 'error' ? result?.content : undefined,
    uiArtifacts: result?.ui_artifacts,
  }
}

/** Older servers stored tool results without the tool's name, but began the text with "name: …" or "name failed: …". */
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

/** Messages without a date get times one second apart that end just before now, so that they keep their order. */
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
