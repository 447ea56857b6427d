export interface TraceSource {
  type: 'cron' | 'group' | 'ws' | 'direct' | 'unknown'
  /** The number of a forum's topic. */
  topic?: string
}

/** Where a run came from, by the key of its conversation. */
export function classifyTraceSource(sessionKey: string | undefined): TraceSource {
  if (!sessionKey) return { type: 'unknown' }
  if (sessionKey.includes(':cron:')) return { type: 'cron' }
  const topic = /:topic:(\d+)/.exec(sessionKey)?.[1]
  if (topic) return { type: 'group', topic }
  if (sessionKey.includes(':group:')) return { type: 'group' }
  // Before "direct", which web chats are as well.
  if (sessionKey.includes(':ws:')) return { type: 'ws' }
  return { type: sessionKey.includes(':direct:') ? 'direct' : 'unknown' }
}
