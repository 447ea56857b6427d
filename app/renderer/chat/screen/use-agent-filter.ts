import { useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { safeLocalStorage } from '@/foundation/session/safe-storage'

const STORED_FILTER = 'tavelmir_chat_agent_filter'
/** The workspace that the filter belongs to: others have other agents. */
const STORED_WORKSPACE = 'tavelmir_chat_agent_filter_workspace'

/** The key of the agent whose conversations are listed, or an empty string for all. Persisted in `localStorage`. */
export function useAgentFilter(): [agentKey: string, change: (agentKey: string) => void] {
  const [agentKey, setAgentKey] = useState(readFilter)
  return [
    agentKey,
    (next) => {
      safeLocalStorage.setItem(STORED_FILTER, next)
      safeLocalStorage.setItem(STORED_WORKSPACE, useAuthStore.getState().tenantSlug)
      setAgentKey(next)
    },
  ]
}

export function readFilter(): string {
  const workspace = safeLocalStorage.getItem(STORED_WORKSPACE)
  const isOfAnother = workspace !== null && workspace !== useAuthStore.getState().tenantSlug
  return isOfAnother ? '' : (safeLocalStorage.getItem(STORED_FILTER) ?? '')
}
