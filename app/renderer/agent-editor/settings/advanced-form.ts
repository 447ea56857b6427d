import { z } from 'zod'
import type {
  Agent,
  CompactionConfig,
  ContextPruningConfig,
  SandboxConfig,
  WorkspaceSharingConfig,
} from '@/agents/agent'
import { refuseUnreadable } from '@/foundation/form/readable'
import { translator } from '@/foundation/texts/translator'

export interface AdvancedForm {
  sharing: WorkspaceSharingConfig
  /** What stands in the field for one more shared user. */
  person: string
  compaction: CompactionConfig
  isPruning: boolean
  pruning: ContextPruningConfig
  /** Null while the section is switched off. */
  sandbox: SandboxConfig | null
}

export function advancedFormOf(agent: Agent): AdvancedForm {
  return {
    // The list is there also while it is empty, so that a save goes by its entries.
    sharing: { ...agent.workspace_sharing, shared_users: agent.workspace_sharing?.shared_users ?? [] },
    person: '',
    compaction: agent.compaction_config ?? {},
    isPruning: (agent.context_pruning?.mode ?? 'off') !== 'off',
    pruning: agent.context_pruning ?? {},
    sandbox: agent.sandbox_config ?? null,
  }
}

/** Who was only looked for shares nothing, and nobody who was meant is left out. */
export const advancedFormSchema = z
  .custom<AdvancedForm>()
  .superRefine(refuseUnreadable)
  .refine(({ person, sharing }) => !person.trim() || sharing.shared_users?.includes(person.trim()), {
    path: ['person'],
    error: () => translator.t('agents:configSections.sharing.userPending'),
  })

export function toAdvancedChanges({ sharing, compaction, isPruning, pruning, sandbox }: AdvancedForm): Partial<Agent> {
  const mode = pruning.mode && pruning.mode !== 'off' ? pruning.mode : 'cache-ttl'
  return {
    workspace_sharing: { ...sharing, shared_users: sharing.shared_users?.length ? sharing.shared_users : undefined },
    compaction_config: compaction,
    context_pruning: { ...pruning, mode: isPruning ? mode : 'off' },
    sandbox_config: sandbox,
  }
}
