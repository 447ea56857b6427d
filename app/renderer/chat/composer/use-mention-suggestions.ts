import { useWs } from '@/foundation/connection/use-ws'
import {
  toWorkspacePickerItems,
  type WorkspaceEntry,
  type WorkspacePickerItem,
} from '@/knowledge/sources/workspace-picker-items'

/** Returns a function that finds files and folders of the agent's workspace by name; none if the request fails. */
export function useMentionSuggestions(agentId?: string, sessionKey?: string) {
  const ws = useWs()

  async function listWorkspace(): Promise<WorkspaceEntry[]> {
    if (!agentId) return []
    const request = { agentId, ...(sessionKey && { chatId: sessionKey }) }
    const response = await ws
      .call<{ files?: WorkspaceEntry[] } | null>('agents.workspace.list', request)
      .catch((reason) => console.error('Failed to fetch workspace suggestions', reason))
    return response?.files ?? []
  }

  return async function loadMentionSuggestions(query: string): Promise<WorkspacePickerItem[]> {
    return toWorkspacePickerItems(await listWorkspace(), { query, sourceLabel: 'AGENT' })
  }
}
