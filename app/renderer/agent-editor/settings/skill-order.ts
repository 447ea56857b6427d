import { searchTexts } from '@/foundation/format/same-text'
import type { AgentSkill } from './use-agent-skill-grants'

/**
 * The skills that a text is found in: first those that could still be given, last those the agent had to begin with. One
 * that is switched stays where it is.
 */
export function shownSkills(skills: AgentSkill[], filter: string, hadFirst: ReadonlySet<string>): AgentSkill[] {
  const isMeant = searchTexts(filter)
  const rank = ({ id, is_system }: AgentSkill) => (hadFirst.has(id) ? 2 : is_system ? 1 : 0)
  return skills
    .filter(({ name, slug, description }) => isMeant(name, slug, description))
    .sort((one, other) => rank(one) - rank(other))
}
