import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'

/** How much of the guidance the server writes: for a conversation, a task of its own, a helper, or none. */
export const PROMPT_MODES = ['full', 'task', 'minimal', 'none'] as const
export type PromptMode = (typeof PROMPT_MODES)[number]

export interface SystemPromptPreview {
  prompt: string
  /** A server may leave out what is 0. */
  token_usage?: {
    prompt_tokens?: number
    tool_schema_tokens?: number
    total_tokens?: number
    /** The model they were counted for. */
    model?: string
  } | null
  /** What a real run adds and this text lacks. */
  warnings?: { code: string; message: string }[] | null
}

/** The system prompt as it stands before a run adds its own context. Asked for by the agent's key, not its id. */
export function useSystemPromptPreview(agentKey: string, mode: PromptMode, enabled: boolean) {
  const http = useHttp()
  return useQuery({
    queryKey: [...queryKeys.agents.all, agentKey, 'system-prompt-preview', mode],
    queryFn: () => http.get<SystemPromptPreview>(`/v1/agents/${pathSegment(agentKey)}/system-prompt-preview`, { mode }),
    enabled,
  })
}
