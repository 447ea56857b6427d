/** What a member may do with an assistant, in the order of the options. */
export const AGENT_ACCESS_ROLES = ['view', 'chat', 'manage'] as const
export type AgentAccessRole = (typeof AGENT_ACCESS_ROLES)[number]

export interface AgentAccessGrant {
  user_id: string
  role: AgentAccessRole
  /** Whether access was granted to the member or to one of the member's teams. */
  source: 'direct' | 'team'
  /** The team's name. */
  source_name?: string
}

export interface MemberAccess {
  isDirect: boolean
  /** The names of the teams through which the member has access. */
  teams: string[]
}

export function accessByMember(grants: AgentAccessGrant[]): Map<string, MemberAccess> {
  const access = new Map<string, MemberAccess>()
  for (const { user_id, source, source_name } of grants) {
    const { isDirect, teams } = access.get(user_id) ?? { isDirect: false, teams: [] }
    access.set(user_id, {
      isDirect: isDirect || source === 'direct',
      teams: source === 'team' ? [...teams, source_name ?? ''] : teams,
    })
  }
  return access
}
