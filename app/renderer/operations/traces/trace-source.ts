export interface TraceSource {
  type: 'cron' | 'group' | 'ws' | 'direct' | 'unknown'
  /** The number of a forum topic. */
  topic?: string
}

/** Derives where a run was started from its session key. */
export function classifyTraceSource(sessionKey: string | undefined): TraceSource {
  if (!sessionKey) return { type: 'unknown' }
  if (sessionKey.includes(':cron:')) return { type: 'cron' }
  const topic = /:topic:(\d+)/.exec(sessionKey)?.[1]
  if (topic) return { type: 'group', topic }
  if (sessionKey.includes(':group:')) return { type: 'group' }
  // Must precede "direct", because the keys of web chats contain both.
  if (sessionKey.includes(':ws:')) return { type: 'ws' }
  return { type: sessionKey.includes(':direct:') ? 'direct' : 'unknown' }
}
