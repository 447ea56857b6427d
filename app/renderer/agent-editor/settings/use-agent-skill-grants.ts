import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { useTexts } from '@/foundation/texts/use-texts'

export interface AgentSkill {
  id: string
  name: string
  slug: string
  description?: string
  visibility: string
  /** Part of the platform, so that every agent has it. */
  is_system: boolean
  /** Granted to this agent. */
  granted: boolean
}

const grantsKey = (agentId: string) => [...queryKeys.skills.all, 'agent', agentId]

/** The skills that can be granted to an agent, and which of them it has. */
export function useAgentSkillGrants(agentId: string) {
  const http = useHttp()
  const query = useQuery({
    queryKey: grantsKey(agentId),
    queryFn: async () =>
      (await http.get<{ skills?: AgentSkill[] | null }>(`/v1/agents/${pathSegment(agentId)}/skills`))?.skills ?? [],
    staleTime: 60_000,
  })
  return { query, skills: query.data ?? NO_SKILLS }
}

const NO_SKILLS: AgentSkill[] = []

/** Grants or revokes one skill. */
export function useSwitchSkill(agentId: string, skillId: string) {
  const { t } = useTexts('agents')
  const grants = `/v1/skills/${pathSegment(skillId)}/grants/agent`
  return useAppMutation({
    mutationFn: (granted: boolean, { http }) =>
      granted ? http.post(grants, { agent_id: agentId }) : http.delete(`${grants}/${pathSegment(agentId)}`),
    writes: ['skill-grant', agentId, skillId],
    invalidates: [grantsKey(agentId)],
    successToast: (_, granted) => t(granted ? 'toast.skillGranted' : 'toast.skillRevoked'),
    errorToast: (failure, granted) => [
      t(granted ? 'toast.skillGrantFailed' : 'toast.skillRevokeFailed'),
      getErrorMessage(failure),
    ],
  })
}
