import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { agentPath } from '@/foundation/routes'
import { useAgentChanges } from './use-agents'

/** Duplicates an agent and opens the copy, unless the user has left the page in the meantime. */
export function useDuplicateAgent() {
  const navigate = useNavigate()
  const { duplicateAgent } = useAgentChanges()
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])

  return {
    isPending: duplicateAgent.isPending,
    mutate: (agentId: string): Promise<void> =>
      duplicateAgent.mutateAsync(agentId).then(
        (copy) => {
          if (copy?.id && isMounted.current) navigate(agentPath(copy.id))
        },
        () => {},
      ),
  }
}
