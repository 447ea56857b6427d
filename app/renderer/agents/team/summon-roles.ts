/** The roles that a team can have. */
export const SUMMON_ROLE_GROUPS = [
  { id: 'leadership', roles: ['ceo', 'cto', 'coo', 'pm'] },
  { id: 'growth', roles: ['marketing', 'content', 'ads', 'sales'] },
  { id: 'support', roles: ['cskh', 'assistant', 'accountant'] },
  { id: 'platform', roles: ['rnd', 'data', 'qa', 'legal', 'hr'] },
] as const

export type SummonRole = (typeof SUMMON_ROLE_GROUPS)[number]['roles'][number]

export const SUMMON_ROLE_KEYS: SummonRole[] = SUMMON_ROLE_GROUPS.flatMap(({ roles }) => [...roles])
