import type { HeartbeatState } from './use-heartbeat'

interface HeartbeatCardProps {
  heartbeat: HeartbeatState
  /** The agent's workspace, whose channels the settings offer. */
  tenantId?: string
}

export function HeartbeatCard(_props: HeartbeatCardProps) {
  return null
}
