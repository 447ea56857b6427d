import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { agentPath } from '@/foundation/routes'
import { useAgentChanges } from './use-agents'

/** Copies an agent and opens the copy, unless the user has gone elsewhere meanwhile. */
export function useDuplicateAgent() {
  const navigate = useNavigate()
  const { duplicateAgent } = useAgentChanges()
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])

  return {
    isRunning: duplicateAgent.isRunning,
    start: (agentId: string): Promise<void> =>
      duplicateAgent.run(agentId).then(
        (copy) => {
          if (copy?.id && isShown.current) navigate(agentPath(copy.id))
        },
        () => {},
      ),
  }
}
