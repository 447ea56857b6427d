/**
 * A conversation has two representations. The gateway stores a flat list (`ChatHistoryMessage`) in which every tool
 * result is a message of its own. Screens show one `ChatMessage` per turn, which includes its tool calls and media.
 * `adaptHistoryMessages` converts the first to the second; a live run builds the same records from events.
 */

/** One displayed message. Messages from the history also keep their stored fields. */
export interface ChatMessage extends StoredFields {
  /** "user" or "assistant". Messages with any other role aren't shown. */
  role: string
  /** The text to show. For a failed run this is a friendly text; `errorDetails` has the original one. */
  content: string
  /** In milliseconds. NaN if the stored time is invalid: then no time is shown. */
  timestamp: number
  toolDetails?: ToolDetail[]
  mediaItems?: MediaItem[]
  mentions?: MessageMention[]
  /** A notice in the timeline instead of a message bubble. */
  isNotification?: boolean
  /** "execution-activity", or "run.idle_warning:" and the run's id. */
  notificationType?: string
  /** Set on the messages of an execution task's steps, which are grouped by step. */
  executionActivityKind?: 'reasoning' | 'tool'
  activityVisibility?: string
  executionActivityStepKey?: string
  executionActivityStepTitle?: string
  /** An intermediate reply, sent while the run continues. */
  isBlockReply?: boolean
  /** `created_at` of the newest message loaded when this reply arrived. Older messages aren't duplicates of it. */
  storedBefore?: string
  errorDetails?: string
  /**
   * Set on what a failed run left behind, such as a partial answer. `after` is set once the history turned out not to
   * contain it: `created_at` of the stored message that it follows.
   */
  failedRun?: { after?: string }
  /** Shown before the server has stored it. */
  isOptimistic?: boolean
  clientMessageId?: string
  /** The text that the user typed, without the line of attachment names that `content` begins with. */
  clientContent?: string
}

/** One tool call, with its result once there is one. */
export interface ToolDetail {
  toolCallId: string
  /** Empty for calls from the history. */
  runId: string
  /** "use_skill" activates a skill. */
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
  /** The signed URL for displaying the file; empty if the file is missing. */
  path: string
  viewUrl?: string
  downloadUrl?: string
  status: 'available' | 'missing'
  mimeType?: string
  fileName: string
  size?: number
  /** "image", "video", "audio", "document", "code" or another value from the server. */
  kind: string
  prompt?: string
  /** The state of adding this file to the knowledge base. Set by the chat screen, not by the server. */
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

/** One message as returned by the gateway and the inbox API. */
export interface ChatHistoryMessage extends StoredFields {
  /** "user", "assistant" or "tool". */
  role: string
  /** May contain media tags such as `<media:image …>`. */
  content: string
  mentions?: HistoryMention[]
}

interface StoredFields {
  /** Only messages of customer conversations may have one. */
  id?: string
  /** ISO 8601. Also the cursor for loading older pages. */
  created_at?: string
  thinking?: string
  tool_calls?: HistoryToolCall[]
  /** On tool messages: the call that this is the result of. */
  tool_call_id?: string
  name?: string
  is_error?: boolean
  ui_artifacts?: UiArtifact[]
  /** "execution_activity", "human_operator" or another value from the server. */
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
  /** "error" if the generation failed. */
  status?: string
}

export interface UiArtifact {
  /** Only "debug_screenshot" is shown. */
  kind: string
  /** Fetched with the user's credentials. */
  view_url: string
}
