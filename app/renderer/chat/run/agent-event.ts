import { mediaKindFromMime } from '@/foundation/files/file-types'
import { adaptMediaRef } from '../adapt-history-messages'
import type { MediaItem, MediaRef, UiArtifact } from '../chat-message'

/** One `agent` event of the gateway: something happened in a run. */
export interface AgentEvent {
  type: string
  runId?: string
  /** "announce" (not a response to a message), "execution_task" (a step of a task) or another value. */
  runKind?: string
  /** The agent's key, not its id. */
  agentId?: string
  sessionKey?: string
  /** "ws" is the dashboard's own chat. */
  channel?: string
  payload?: AgentEventPayload
}

declare module '@/foundation/connection/gateway-events' {
  interface GatewayPayloads {
    agent: AgentEvent | null | undefined
  }
}

/** The fields of all event types. Each type has only a few of them. */
export interface AgentEventPayload {
  content?: string
  // run.started
  context_window?: number
  execution_step_key?: string
  execution_step_title?: string
  // tool.call, tool.result
  id?: string
  name?: string
  arguments?: Record<string, unknown>
  is_error?: boolean
  result?: string
  ui_artifacts?: UiArtifact[]
  // tool.media.attached, run.completed
  media?: AttachedMedia[] | null
  // activity
  phase?: string
  tool?: string
  tools?: string[]
  iteration?: number
  // run.retrying
  attempt?: number
  maxAttempts?: number
  // run.failed
  error?: string
}

interface AttachedMedia extends Omit<MediaRef, 'id'> {
  id?: string
  content_type?: string
}

export function attachedMediaToItems(media: AttachedMedia[]): MediaItem[] {
  return media.map(({ content_type, ...ref }) => {
    const mimeType = ref.mime_type || content_type || 'application/octet-stream'
    return adaptMediaRef({
      ...ref,
      id: ref.id ?? '',
      mime_type: mimeType,
      kind: ref.kind || mediaKindFromMime(mimeType),
    })
  })
}
