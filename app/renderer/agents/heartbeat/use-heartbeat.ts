export interface HeartbeatConfig {
  enabled: boolean
  /** When the next run is due. */
  nextRunAt?: string
}

export type HeartbeatState = ReturnType<typeof useHeartbeat>

/** An agent's periodic unattended run: its record and what changes it. */
export function useHeartbeat(_agentId: string | undefined) {
  const config = undefined as HeartbeatConfig | undefined
  return { config, loading: false }
}
