import { Activity, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { AgentDetailEditor, type AgentTab } from './agent-detail-editor'

/** One agent by its id in the address. Moving on to another agent keeps the selected tab. */
export function AgentDetailPage() {
  const { id = '' } = useParams()
  const navigate = useNavigate()
  const [tab, setTab] = useState<AgentTab>('agent')
  // Duplicating leads to the copy: what was typed for the original is still there on the way back.
  const [visited, setVisited] = useState([id])
  if (!visited.includes(id)) setVisited([...visited, id])

  return visited.map((agentId) => (
    <Activity key={agentId} mode={agentId === id ? 'visible' : 'hidden'}>
      <AgentDetailEditor agentId={agentId} tab={tab} onTabChange={setTab} onBack={() => navigate(ROUTES.AGENTS)} />
    </Activity>
  ))
}
