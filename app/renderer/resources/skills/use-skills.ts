import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'

export interface Skill {
  /** What filters store. */
  name: string
  /** May be empty. */
  description: string
}

const NO_SKILLS: Skill[] = []

/** The workspace's skills: empty until loaded and when they can't be. */
export function useSkills() {
  const ws = useWs()
  const query = useQuery({
    queryKey: queryKeys.skills.all,
    queryFn: async () => (await ws.call<{ skills?: Skill[] }>('skills.list')).skills ?? [],
    staleTime: 60_000,
  })
  return { skills: query.data ?? NO_SKILLS, query }
}
