import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { agentPath } from '@/foundation/routes'
import { useAgents } from './use-agents'

/** Copies an agent and opens the copy, unless the user has gone elsewhere meanwhile. One copy at a time. */
export function useDuplicateAgent() {
  const navigate = useNavigate()
  const { duplicateAgent } = useAgents()
  const [running, setRunning] = useState(false)
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])

  return {
    running,
    async start(agentId: string): Promise<void> {
      if (running) return
      setRunning(true)
      await duplicateAgent(agentId)
        .then(
          (copy) => copy?.id && isShown.current && navigate(agentPath(copy.id)),
          // The toasts of the hook have told of it.
          () => {},
        )
        .finally(() => setRunning(false))
    },
  }
}
