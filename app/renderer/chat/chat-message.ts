/**
 * A conversation has two forms. The gateway stores a flat list (`ChatHistoryMessage`: what was said, what tools were
 * called, one more message for each tool result). Screens show one `ChatMessage` a turn, with its tools and media in it.
 * `adaptHistoryMessages` makes the second from the first; the live run builds the same records from events.
 */

/** One displayed message. What came from the history keeps its stored fields beside those of the screen. */
export interface ChatMessage extends StoredFields {
  /** "user" or "assistant"; a message of any other role shows nothing. */
  role: string
  /** The text to show. For a failed run this is the friendly text, and `errorDetails` the raw one. */
  content: string
  /** Milliseconds; not a finite number when the stored time was unreadable: then no time is shown. */
  timestamp: number
  toolDetails?: ToolDetail[]
  mediaItems?: MediaItem[]
  mentions?: MessageMention[]
  /** A notice rather than a turn of the talk. */
  isNotification?: boolean
  /** "execution-activity", or "run.idle_warning:" and the run's id. */
  notificationType?: string
  /** What a step of an execution task did; such messages are gathered into one group. */
  executionActivityKind?: 'reasoning' | 'tool'
  activityVisibility?: string
  executionActivityStepKey?: string
  executionActivityStepTitle?: string
  /** A reply in the middle of a run. */
  isBlockReply?: boolean
  /** When the newest message was stored that was known as this reply came in: the server's time, as the others'. */
  storedBefore?: string
  errorDetails?: string
  /**
   * A failed run left this behind. `after` is there as soon as it is known that the server has none of it: the time of
   * the stored message that it follows.
   */
  failedRun?: { after?: string }
  /** Shown before the server has stored it. */
  isOptimistic?: boolean
  clientMessageId?: string
  /** What the user typed, without the line of attachment names that `content` begins with. */
  clientContent?: string
}

/** One call of a tool, with its result once there is one. */
export interface ToolDetail {
  toolCallId: string
  /** Empty for calls from the history. */
  runId: string
  /** "use_skill" stands for a skill being activated. */
  name: string
  phase: 'calling' | 'completed' | 'error'
  startedAt: number
  updatedAt: number
  arguments?: Record<string, unknown>
  result?: string
  errorContent?: string
  uiArtifacts?: UiArtifact[]
}

export interface MediaItem {
  id: string
  /** The signed address to show it from; empty when the file is missing. */
  path: string
  viewUrl?: string
  downloadUrl?: string
  status: 'available' | 'missing'
  mimeType?: string
  fileName: string
  size?: number
  /** "image", "video", "audio", "document", "code" or another word of the server's. */
  kind: string
  prompt?: string
  /** How far adding this file to the knowledge base has come; laid over the message by the chat screen. */
  knowledgeRegistration?: KnowledgeRegistration
}

export interface KnowledgeRegistration {
  state: 'idle' | 'adding' | 'processing' | 'already' | 'error'
  errorMessage?: string
  sourceId?: string
}

export interface MessageMention {
  id: string
  path: string
  label: string
  source: 'vault' | 'workspace'
  kind: 'file' | 'folder'
}

/** One message as the gateway and the inbox deliver it. */
export interface ChatHistoryMessage extends StoredFields {
  /** "user", "assistant" or "tool". */
  role: string
  /** May hold media tags such as `<media:image …>`. */
  content: string
  mentions?: HistoryMention[]
}

interface StoredFields {
  /** Only messages of customers' conversations may have one. */
  id?: string
  /** ISO 8601; also the paging cursor. */
  created_at?: string
  thinking?: string
  tool_calls?: HistoryToolCall[]
  /** On tool messages: the call that this message answers. */
  tool_call_id?: string
  name?: string
  is_error?: boolean
  ui_artifacts?: UiArtifact[]
  /** "execution_activity", "human_operator" or another word of the server's. */
  visibility?: string
  execution_step_key?: string
  execution_step_title?: string
  execution_task_refs?: ExecutionTaskRef[]
  media_refs?: MediaRef[]
  generated_media?: GeneratedMedia[]
}

export interface HistoryToolCall {
  id: string
  name: string
  arguments?: Record<string, unknown>
}

export interface HistoryMention {
  id?: string
  path?: string
  label?: string
  source?: string
  kind?: string
}

interface ExecutionTaskRef {
  task_id: string
}

export interface MediaRef {
  id: string
  view_url?: string
  path?: string
  download_url?: string
  /** "available" when the file can be served. */
  status?: string
  mime_type?: string
  file_name?: string
  size?: number
  kind?: string
  prompt?: string
}

export interface GeneratedMedia {
  id?: string
  tool_name?: string
  source?: string
  kind?: string
  media_ref_ids?: string[]
  prompt?: string
  mode?: string
  reference_count?: number
  /** "error" when nothing could be made. */
  status?: string
}

export interface UiArtifact {
  /** Only "debug_screenshot" is shown. */
  kind: string
  /** Fetched with the user's credentials. */
  view_url: string
}
