import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { AgentDetailEditor, type AgentTab } from './agent-detail-editor'

/** The agent in the URL. The selected tab stays when another agent is opened. */
export function AgentDetailPage() {
  const { id = '' } = useParams()
  const navigate = useNavigate()
  const [tab, setTab] = useState<AgentTab>('agent')
  return (
    <AgentDetailEditor key={id} agentId={id} tab={tab} onTabChange={setTab} onBack={() => navigate(ROUTES.AGENTS)} />
  )
}
