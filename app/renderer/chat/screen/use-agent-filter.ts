import { useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { storedValues } from '@/foundation/session/stored-values'

const STORED_FILTER = 'tavelmir_chat_agent_filter'
/** The workspace that the filter belongs to: others have other agents. */
const STORED_WORKSPACE = 'tavelmir_chat_agent_filter_workspace'

/** The key of the agent whose conversations are listed, or an empty string for all. Persisted in `localStorage`. */
export function useAgentFilter(): [agentKey: string, change: (agentKey: string) => void] {
  const [agentKey, setAgentKey] = useState(readFilter)
  return [
    agentKey,
    (next) => {
      storedValues.setItem(STORED_FILTER, next)
      storedValues.setItem(STORED_WORKSPACE, useAuthStore.getState().tenantSlug)
      setAgentKey(next)
    },
  ]
}

export function readFilter(): string {
  const workspace = storedValues.getItem(STORED_WORKSPACE)
  const isOfAnother = workspace !== null && workspace !== useAuthStore.getState().tenantSlug
  return isOfAnother ? '' : (storedValues.getItem(STORED_FILTER) ?? '')
}
