import { agentPath, ROUTES } from '../../app/renderer/foundation/routes'
import { agentInstances } from '../../backend/areas/agent-instances'
import { agents } from '../../backend/areas/agents'
import { heartbeats } from '../../backend/areas/heartbeat'
import type { LocalBackend } from '../../backend/server'
import { click, type FormEntry, fill } from './form'

const care = (backend: LocalBackend) => backend.stateOf(agents).agents[0]
const operations = (backend: LocalBackend) => backend.stateOf(heartbeats).byAgent['agent-operations']

export const agentForms: Record<string, FormEntry> = {
  'new assistant': {
    path: ROUTES.AGENTS,
    open: ['Create AI assistant'],
    field: 'Display Name',
    initialFocus: 'Display Name',
    save: 'Create',
    request: 'POST /v1/agents',
    fillRequired: (page) => click(page, 'HR'),
  },
  'team import': { path: ROUTES.AGENT_SUMMON, field: 'Business name' },
  assistant: {
    path: agentPath('agent-care'),
    open: ['AI Assistant', /^Advanced settings/],
    field: 'Display Name',
    save: 'Save Changes',
    request: 'PUT /v1/agents/:id',
    stored: {
      record: care,
      value: 'display_name',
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
  'autonomous assistant': {
    path: agentPath('agent-operations'),
    open: [/^Advanced settings/],
    field: 'Max Chunk Length',
    numberFieldCount: 13,
    save: 'Save Changes',
  },
  'instructions of an assistant': {
    path: agentPath('agent-care'),
    open: ['AI Assistant'],
    field: 'How the assistant should work',
    save: 'Save changes',
    request: 'PUT /v1/agents/:id',
    stored: { record: care, value: 'custom_instructions' },
  },
  'pinned skills of an assistant': {
    path: agentPath('agent-care'),
    request: 'PUT /v1/agents/:id',
    stored: {
      record: care,
      colleague: {
        theirs: {
          other_config: {
            purpose: 'internal',
            pinned_skills: ['returns-and-refunds', 'zalo-tone-of-voice', 'allergens'],
          },
        },
        type: (page) => click(page, 'Remove Zalo tone of voice'),
        both: { other_config: { purpose: 'internal', pinned_skills: ['returns-and-refunds', 'allergens'] } },
      },
    },
  },
  'advanced settings of an assistant': {
    path: agentPath('agent-care'),
    open: ['Advanced'],
    field: 'Keep Last Messages',
    initialFocus: 'Shared Memory',
    save: 'Save settings',
    request: 'PUT /v1/agents/:id',
    stored: {
      record: care,
      value: 'compaction_config.keepLastMessages',
      colleague: {
        theirs: {
          compaction_config: { maxHistoryShare: 0.5 },
          workspace_sharing: { shared_users: ['zalo:8801234567890', 'zalo:1'] },
        },
        async type(page) {
          await fill(page, 'Keep Last Messages', '9')
          await click(page, /^Remove/)
        },
        mine: { compaction_config: { keepLastMessages: 9 } },
        both: { workspace_sharing: { shared_users: ['zalo:1'] } },
      },
    },
  },
  'all advanced settings of an assistant': {
    path: agentPath('agent-operations'),
    open: ['Advanced', /^Advanced$/],
    field: 'Keep Last Messages',
    numberFieldCount: 11,
    save: 'Save settings',
  },
  heartbeat: {
    path: agentPath('agent-operations'),
    open: [/^Heartbeat: /, /^Advanced Settings$/],
    field: 'Interval in minutes',
    numberFieldCount: 3,
    request: 'heartbeat.set',
    stored: {
      record: (backend) => operations(backend)?.config,
      value: (backend) => (operations(backend)?.config?.intervalSec ?? 0) / 60,
      colleague: {
        theirs: { enabled: false, maxRetries: 4, providerId: 'prov-office' },
        type: (page) => fill(page, 'Interval in minutes', '45'),
        mine: { intervalSec: 2700 },
      },
    },
  },
  'first heartbeat': {
    path: agentPath('agent-barista'),
    open: ['Heartbeat: Not Set'],
    field: 'Interval in minutes',
    initialFocus: 'Interval in minutes',
  },
  'checklist of a heartbeat': {
    path: agentPath('agent-operations'),
    open: [/^Heartbeat: /],
    field: 'Checklist (HEARTBEAT.md)',
    request: 'heartbeat.checklist.set',
    stored: { record: operations, value: 'checklist' },
  },
  'notes about a user': {
    path: agentPath('agent-care'),
    open: ['Instances', /Nguyễn Thị Mai/],
    field: 'USER.md — zalo:8801234567890',
    save: /^Save/,
    request: 'PUT /v1/agents/:id/instances/:userId/files/:name',
    stored: {
      record: (backend) => backend.stateOf(agentInstances)['agent-care']?.[0]?.files[0],
      value: 'content',
    },
  },
  'hook of an assistant': {
    path: agentPath('agent-care'),
    open: ['Hooks', 'Create Hook'],
    field: 'Name',
  },
  'permission rule': {
    path: agentPath('agent-care'),
    open: ['Permissions'],
    field: 'User',
    save: 'Add rule',
    request: 'config.permissions.grant',
    isClearedBySave: true,
  },
}
