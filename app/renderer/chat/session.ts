/** A conversation as the gateway lists it. */
export interface Session {
  key: string
  /** The name that a user gave it. */
  label?: string
  agentName?: string
  teamName?: string
  /** The channel, such as "zalo_oa"; "ws" is the dashboard's own chat. */
  channel?: string
  messageCount: number
  /** ISO date and time of the last message. */
  updated: string
  contextWindow?: number
  estimatedTokens?: number
  compactionCount?: number
  /** The tokens used so far. */
  inputTokens?: number
  outputTokens?: number
  metadata?: {
    chat_title?: string
    display_name?: string
    username?: string
    peer_kind?: string
    last_compaction_at?: string
  }
}

/** Returns the best title available. A conversation without any name gets a title made from its key. */
export function getSessionTitle({ key, label, agentName, teamName, metadata }: Session): string {
  if (label) return label
  if (agentName && teamName) return `${agentName} / ${teamName}`
  return metadata?.chat_title || metadata?.display_name || titleFromKey(key)
}

function titleFromKey(key: string): string {
  const parts = key.split(':')
  const scope = parts.length >= 3 ? parts.slice(2).join(':') : key
  if (scope.startsWith('ws-')) return `Chat ${scope.split('-').at(-1)}`
  for (const [start, name, length] of KINDS) {
    if (scope.startsWith(start)) return `${name} ${scope.slice(start.length, start.length + length)}`
  }
  return scope.length > 24 ? `${scope.slice(0, 21)}…` : scope
}

const KINDS: [start: string, name: string, length: number][] = [
  ['ws:direct:', 'Chat', 8],
  ['team:', 'Team', 12],
  ['cron:', 'Cron', Number.POSITIVE_INFINITY],
]
