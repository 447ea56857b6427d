import type { AgentSkill } from './use-agent-skill-grants'

/** The skills that a text is found in: first those that could still be given, last those the agent has. */
export function shownSkills(skills: AgentSkill[], filter: string): AgentSkill[] {
  const wanted = filter.toLowerCase()
  return skills
    .filter(({ name, slug, description }) =>
      [name, slug, description].some((text) => text?.toLowerCase().includes(wanted)),
    )
    .sort((one, other) => rank(one) - rank(other))
}

function rank({ granted, is_system }: AgentSkill) {
  return granted ? 2 : is_system ? 1 : 0
}
