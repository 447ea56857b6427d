import { agentPath, ROUTES } from '../../app/renderer/foundation/routes'
import { agentInstances } from '../../backend/areas/agent-instances'
import { agents } from '../../backend/areas/agents'
import { heartbeats } from '../../backend/areas/heartbeat'
import type { LocalBackend } from '../../backend/server'
import { type Form, fill, press } from './form'

const care = (backend: LocalBackend) => backend.stateOf(agents).agents[0]
const operations = (backend: LocalBackend) => backend.stateOf(heartbeats).byAgent['agent-operations']

export const agentForms: Record<string, Form> = {
  'new assistant': {
    at: ROUTES.AGENTS,
    open: ['Create AI assistant'],
    field: 'Display Name',
    begins: 'Display Name',
    save: 'Create',
    sends: 'POST /v1/agents',
    creates: (page) => press(page, 'HR'),
  },
  'business to summon': { at: ROUTES.AGENT_SUMMON, field: 'Business name' },
  assistant: {
    at: agentPath('agent-care'),
    open: ['AI Assistant', /^Advanced settings/],
    field: 'Display Name',
    save: 'Save Changes',
    sends: 'PUT /v1/agents/:id',
    stored: {
      record: care,
      holds: 'display_name',
      colleague: {
        theirs: {
          is_default: false,
          budget_monthly_cents: 500,
          tools_config: { allow: ['wait'], deny: ['exec'] },
          memory_config: { enabled: false, max_results: 3 },
        },
        async type(page) {
          await fill(page, 'Display Name', 'Lan')
          await fill(page, 'Max Chunk Length', '700')
        },
        mine: { display_name: 'Lan', memory_config: { max_chunk_len: 700 } },
      },
    },
  },
  'assistant that works by itself': {
    at: agentPath('agent-operations'),
    open: [/^Advanced settings/],
    field: 'Max Chunk Length',
    numbers: 13,
    save: 'Save Changes',
  },
  'instructions of an assistant': {
    at: agentPath('agent-care'),
    open: ['AI Assistant'],
    field: 'How the assistant should work',
    save: 'Save changes',
    sends: 'PUT /v1/agents/:id',
    stored: { record: care, holds: 'custom_instructions' },
  },
  'pinned skills of an assistant': {
    at: agentPath('agent-care'),
    sends: 'PUT /v1/agents/:id',
    stored: {
      record: care,
      colleague: {
        theirs: {
          other_config: {
            purpose: 'internal',
            pinned_skills: ['returns-and-refunds', 'zalo-tone-of-voice', 'allergens'],
          },
        },
        type: (page) => press(page, 'Remove Zalo tone of voice'),
        both: { other_config: { purpose: 'internal', pinned_skills: ['returns-and-refunds', 'allergens'] } },
      },
    },
  },
  'advanced settings of an assistant': {
    at: agentPath('agent-care'),
    open: ['Advanced'],
    field: 'Keep Last Messages',
    begins: 'Shared Memory',
    save: 'Save settings',
    sends: 'PUT /v1/agents/:id',
    stored: {
      record: care,
      holds: 'compaction_config.keepLastMessages',
      colleague: {
        theirs: {
          compaction_config: { maxHistoryShare: 0.5 },
          workspace_sharing: { shared_users: ['zalo:8801234567890', 'zalo:1'] },
        },
        async type(page) {
          await fill(page, 'Keep Last Messages', '9')
          await press(page, /^Remove/)
        },
        mine: { compaction_config: { keepLastMessages: 9 } },
        both: { workspace_sharing: { shared_users: ['zalo:1'] } },
      },
    },
  },
  'all advanced settings of an assistant': {
    at: agentPath('agent-operations'),
    open: ['Advanced', /^Advanced$/],
    field: 'Keep Last Messages',
    numbers: 11,
    save: 'Save settings',
  },
  heartbeat: {
    at: agentPath('agent-operations'),
    open: [/^Heartbeat: /, /^Advanced Settings$/],
    field: 'Interval in minutes',
    numbers: 3,
    sends: 'heartbeat.set',
    stored: {
      record: (backend) => operations(backend)?.config,
      holds: (backend) => (operations(backend)?.config?.intervalSec ?? 0) / 60,
      colleague: {
        theirs: { enabled: false, maxRetries: 4, providerId: 'prov-office' },
        type: (page) => fill(page, 'Interval in minutes', '45'),
        mine: { intervalSec: 2700 },
      },
    },
  },
  'first heartbeat': {
    at: agentPath('agent-barista'),
    open: ['Heartbeat: Not Set'],
    field: 'Interval in minutes',
    begins: 'Interval in minutes',
  },
  'checklist of a heartbeat': {
    at: agentPath('agent-operations'),
    open: [/^Heartbeat: /],
    field: 'Checklist (HEARTBEAT.md)',
    sends: 'heartbeat.checklist.set',
    stored: { record: operations, holds: 'checklist' },
  },
  'notes about a person': {
    at: agentPath('agent-care'),
    open: ['Instances', /Nguyễn Thị Mai/],
    field: 'USER.md — zalo:8801234567890',
    save: /^Save/,
    sends: 'PUT /v1/agents/:id/instances/:userId/files/:name',
    stored: {
      record: (backend) => backend.stateOf(agentInstances)['agent-care']?.[0]?.files[0],
      holds: 'content',
    },
  },
  'hook of an assistant': {
    at: agentPath('agent-care'),
    open: ['Hooks', 'Create Hook'],
    field: 'Name',
  },
  'rule of permissions': {
    at: agentPath('agent-care'),
    open: ['Permissions'],
    field: 'User',
    save: 'Add rule',
    sends: 'config.permissions.grant',
    isEmptied: true,
  },
}
