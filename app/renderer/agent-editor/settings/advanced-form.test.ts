import { expect, test } from 'vitest'
import type { Agent } from '@/agents/agent'
import { advancedFormOf, toAdvancedChanges } from './advanced-form'

test('sends unedited settings back as they are stored', () => {
  const configs = {
    workspace_sharing: { share_memory: true, region: 'vn' },
    compaction_config: { maxHistoryShare: 0.5, strategy: 'slow' },
    context_pruning: { mode: 'off', keepLastAssistants: 3 },
    sandbox_config: { mode: 'all', network: 'none' },
  }
  const form = advancedFormOf({ id: 'a', agent_key: 'linh', status: 'active', ...configs } as Agent)
  expect(toAdvancedChanges(form)).toEqual(configs)
  expect(toAdvancedChanges({ ...form, isPruning: true }).context_pruning).toMatchObject({ mode: 'cache-ttl' })
})
