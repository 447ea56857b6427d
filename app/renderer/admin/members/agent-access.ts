/** What a member may do with an assistant, in the order offered. */
export const AGENT_ACCESS_ROLES = ['view', 'chat', 'manage'] as const
export type AgentAccessRole = (typeof AGENT_ACCESS_ROLES)[number]

export interface AgentAccessGrant {
  user_id: string
  role: AgentAccessRole
  /** Given to this member on this assistant, or to a team that the member belongs to. */
  source: 'direct' | 'team'
  /** The team's name. */
  source_name?: string
}

export interface MemberAccess {
  isDirect: boolean
  /** The teams that bring access as well, by name. */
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
