import type {
  Agent,
  CompactionConfig,
  ContextPruningConfig,
  SandboxConfig,
  WorkspaceSharingConfig,
} from '@/agents/agent'

export interface AdvancedForm {
  sharing: WorkspaceSharingConfig
  compaction: CompactionConfig
  isPruning: boolean
  pruning: ContextPruningConfig
  /** Null if the section is switched off. */
  sandbox: SandboxConfig | null
}

export function advancedFormOf(agent: Agent): AdvancedForm {
  return {
    // A list even if there are no users, so that a merge compares its entries.
    sharing: { ...agent.workspace_sharing, shared_users: agent.workspace_sharing?.shared_users ?? [] },
    compaction: agent.compaction_config ?? {},
    isPruning: (agent.context_pruning?.mode ?? 'off') !== 'off',
    pruning: agent.context_pruning ?? {},
    sandbox: agent.sandbox_config ?? null,
  }
}

export function toAdvancedChanges({ sharing, compaction, isPruning, pruning, sandbox }: AdvancedForm): Partial<Agent> {
  const mode = pruning.mode && pruning.mode !== 'off' ? pruning.mode : 'cache-ttl'
  return {
    workspace_sharing: { ...sharing, shared_users: sharing.shared_users?.length ? sharing.shared_users : undefined },
    compaction_config: compaction,
    context_pruning: { ...pruning, mode: isPruning ? mode : 'off' },
    sandbox_config: sandbox,
  }
}
