import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'

/**
 * How many instructions the server writes: all for a conversation, fewer for a separate task or a sub-agent, or none.
 */
export const PROMPT_MODES = ['full', 'task', 'minimal', 'none'] as const
export type PromptMode = (typeof PROMPT_MODES)[number]

export interface SystemPromptPreview {
  prompt: string
  /** The server may omit zeros. */
  token_usage?: {
    prompt_tokens?: number
    tool_schema_tokens?: number
    total_tokens?: number
    /** The model for which the tokens were counted. */
    model?: string
  } | null
  /** Parts that a real run adds and this text lacks. */
  warnings?: { code: string; message: string }[] | null
}

/** The system prompt without the context that a run adds. The endpoint takes the agent's key, not its id. */
export function useSystemPromptPreview(agentKey: string, mode: PromptMode, enabled: boolean) {
  const http = useHttp()
  return useQuery({
    queryKey: [...queryKeys.agents.all, agentKey, 'system-prompt-preview', mode],
    queryFn: () => http.get<SystemPromptPreview>(`/v1/agents/${pathSegment(agentKey)}/system-prompt-preview`, { mode }),
    enabled,
  })
}
