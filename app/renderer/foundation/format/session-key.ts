/** The parts of a conversation's key, "agent:<agent key>:<scope>". The scope of a team is "team:<team id>…". */
interface SessionKey {
  /** The agent's key. Empty if the key has another form. */
  agentId: string
  scope: string
  teamId?: string
}

export function parseSessionKey(key: string): SessionKey {
  const [first, agentId = '', ...scope] = key.split(':')
  if (first !== 'agent' || scope.length === 0) return { agentId: '', scope: key }
  return { agentId, scope: scope.join(':'), ...(scope[0] === 'team' && scope.length > 1 && { teamId: scope[1] }) }
}

/** Whether the conversation is the user's own web chat. Users can only write to these. */
export function isOwnWebSession(key: string, userId: string | undefined): boolean {
  if (!userId) return false
  const { scope } = parseSessionKey(key)
  return scope.includes('ws:direct:') || scope.startsWith(`ws-${userId}-`)
}
