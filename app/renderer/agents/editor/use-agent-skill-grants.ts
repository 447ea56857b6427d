import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'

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

/** The skills an agent may be given, and which ones it has. Both changes show at once and are undone by a failure. */
export function useAgentSkillGrants(agentId: string) {
  const http = useHttp()
  const queryClient = useQueryClient()
  const queryKey = queryKeys.skills.agentGrants(agentId)
  const query = useQuery({
    queryKey,
    queryFn: async () =>
      (await http.get<{ skills?: AgentSkill[] }>(`/v1/agents/${pathSegment(agentId)}/skills`))?.skills ?? [],
    staleTime: 60_000,
  })

  const running = useRef(0)

  async function change(skillId: string, granted: boolean, send: () => Promise<unknown>) {
    running.current += 1
    // An answer under way still tells of the time before.
    await queryClient.cancelQueries({ queryKey })
    queryClient.setQueryData<AgentSkill[]>(queryKey, (skills) =>
      skills?.map((skill) => (skill.id === skillId ? { ...skill, granted } : skill)),
    )
    const kind = granted ? 'skillGrant' : 'skillRevoke'
    try {
      await send()
      toast.success(translator.t(granted ? 'agents:toast.skillGranted' : 'agents:toast.skillRevoked'))
    } catch (failure) {
      toast.error(translator.t(`agents:toast.${kind}Failed`), getErrorMessage(failure))
      throw failure
    } finally {
      running.current -= 1
      // A list fetched between two changes would show the later one as undone.
      if (running.current === 0) queryClient.invalidateQueries({ queryKey })
    }
  }

  const grants = (skillId: string) => `/v1/skills/${pathSegment(skillId)}/grants/agent`
  return {
    query,
    skills: query.data ?? NO_SKILLS,
    loading: query.isPending,
    grantSkill: (skillId: string) => change(skillId, true, () => http.post(grants(skillId), { agent_id: agentId })),
    revokeSkill: (skillId: string) =>
      change(skillId, false, () => http.delete(`${grants(skillId)}/${pathSegment(agentId)}`)),
  }
}

const NO_SKILLS: AgentSkill[] = []
