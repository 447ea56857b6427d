import { useState } from 'react'

const STORED_FILTER = 'tavelmir_chat_agent_filter'

/** The key of the agent whose conversations are listed, empty for all; kept from visit to visit. */
export function useAgentFilter(): [agentKey: string, change: (agentKey: string) => void] {
  const [agentKey, setAgentKey] = useState(() => localStorage.getItem(STORED_FILTER) ?? '')
  return [
    agentKey,
    (next) => {
      localStorage.setItem(STORED_FILTER, next)
      setAgentKey(next)
    },
  ]
}
