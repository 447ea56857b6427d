import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useChange } from '@/foundation/data/use-change'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { useTexts } from '@/foundation/texts/use-texts'

export interface AgentSkill {
  id: string
  name: string
  slug: string
  description?: string
  visibility: string
  /** Part of the platform: every agent has it. */
  is_system: boolean
  /** Given to this agent. */
  granted: boolean
}

const grantsKey = (agentId: string) => [...queryKeys.skills.all, 'agent', agentId]

/** The skills an agent may be given, and which ones it has. */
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

/** Grants or revokes one skill, which shows at once. */
export function useSwitchSkill(agentId: string, skillId: string) {
  const cache = useQueryClient()
  const { t } = useTexts('agents')
  const queryKey = grantsKey(agentId)
  const grants = `/v1/skills/${pathSegment(skillId)}/grants/agent`

  const show = (granted: boolean) =>
    cache.setQueryData<AgentSkill[]>(queryKey, (skills) =>
      skills?.map((skill) => (skill.id === skillId ? { ...skill, granted } : skill)),
    )

  return useChange({
    async ahead(granted: boolean) {
      switching.add(skillId)
      // An answer under way still tells of the time before.
      await cache.cancelQueries({ queryKey })
      show(granted)
      return () => show(!granted)
    },
    send: (granted, { http }) =>
      (granted ? http.post(grants, { agent_id: agentId }) : http.delete(`${grants}/${pathSegment(agentId)}`)).finally(
        () => {
          switching.delete(skillId)
        },
      ),
    writes: ['skill-grant', agentId, skillId],
    // A list fetched between two changes would show the later one as undone.
    stale: () => (switching.size === 0 ? [queryKey] : []),
    done: (_, granted) => t(granted ? 'toast.skillGranted' : 'toast.skillRevoked'),
    failed: (failure, granted) => [
      t(granted ? 'toast.skillGrantFailed' : 'toast.skillRevokeFailed'),
      getErrorMessage(failure),
    ],
  })
}

/** The skills whose switches are under way. */
const switching = new Set<string>()
onSessionChange(() => switching.clear())
