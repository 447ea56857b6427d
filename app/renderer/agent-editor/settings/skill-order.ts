import { createTextFilter } from '@/foundation/format/text-search'
import type { AgentSkill } from './use-agent-skill-grants'

/**
 * The skills that match the filter. Those that can still be granted are first, those that the agent had at the start
 * are last. A skill keeps its position when it is switched.
 */
export function shownSkills(skills: AgentSkill[], filter: string, initiallyGranted: ReadonlySet<string>): AgentSkill[] {
  const matchesSearch = createTextFilter(filter)
  const rank = ({ id, is_system }: AgentSkill) => (initiallyGranted.has(id) ? 2 : is_system ? 1 : 0)
  return skills
    .filter(({ name, slug, description }) => matchesSearch(name, slug, description))
    .sort((a, b) => rank(a) - rank(b))
}
