import type { HeartbeatState } from './use-heartbeat'

/** Takes what `useHeartbeat` gives as single properties: `{...heartbeat}`. */
interface HeartbeatConfigDialogProps extends HeartbeatState {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The agent's own, which hold while the heartbeat names none. */
  agentProvider?: string
  agentModel?: string
  tenantId?: string
}

export function HeartbeatConfigDialog(_props: HeartbeatConfigDialogProps) {
  return null
}
