import type { TextKey } from '@/foundation/texts/translator'
import type { ToolsConfig } from './agent'

/** A group of tools that one switch allows or denies. */
interface ToolPermissionGroup {
  /** The name of the group in the backend's tool policy. */
  groupKey: string
  tools: string[]
  labelKey: TextKey<'agents'>
  descKey: TextKey<'agents'>
  /** Gives access to the server itself. Denied by name while it is off. */
  danger?: boolean
  /** Denied by name while it is off, because its tools can't be listed. */
  denyWhenOff?: boolean
}

export type ToolGroupId =
  | 'messaging'
  | 'cskh_basic'
  | 'knowledge'
  | 'product_catalog'
  | 'orders'
  | 'web'
  | 'media'
  | 'memory'
  | 'sessions'
  | 'team'
  | 'skills'
  | 'fs'
  | 'automation'
  | 'browser'
  | 'runtime'
  | 'mcp'

/** The entries of a `ToolsConfig` are written in this order. */
export const TOOL_PERMISSION_GROUPS: Record<ToolGroupId, ToolPermissionGroup> = {
  messaging: {
    groupKey: 'group:messaging',
    tools: ['message', 'create_forum_topic', 'list_group_members', 'sessions_send'],
    labelKey: 'configSections.toolPolicy.permMessaging',
    descKey: 'configSections.toolPolicy.permMessagingDesc',
  },
  cskh_basic: {
    groupKey: 'group:customer_basic',
    tools: ['datetime', 'wait', 'send_file', 'link_resolve', 'generate_public_url', 'escalate_to_human'],
    labelKey: 'configSections.toolPolicy.permCskhBasic',
    descKey: 'configSections.toolPolicy.permCskhBasicDesc',
  },
  knowledge: {
    groupKey: 'group:knowledge',
    tools: ['knowledge_search', 'knowledge_read', 'knowledge_save', 'knowledge_explore', 'knowledge_status'],
    labelKey: 'configSections.toolPolicy.permKnowledge',
    descKey: 'configSections.toolPolicy.permKnowledgeDesc',
  },
  product_catalog: {
    groupKey: 'group:product_catalog',
    tools: ['product_catalog_search', 'product_catalog_get', 'product_catalog_send_media', 'product_catalog_recommend'],
    labelKey: 'configSections.toolPolicy.permProductCatalog',
    descKey: 'configSections.toolPolicy.permProductCatalogDesc',
  },
  orders: {
    groupKey: 'group:orders',
    tools: ['order_management'],
    labelKey: 'configSections.toolPolicy.permOrders',
    descKey: 'configSections.toolPolicy.permOrdersDesc',
  },
  web: {
    groupKey: 'group:web',
    tools: ['web_search', 'web_fetch'],
    labelKey: 'configSections.toolPolicy.permWeb',
    descKey: 'configSections.toolPolicy.permWebDesc',
  },
  media: {
    groupKey: 'group:media',
    tools: ['read_image', 'create_image', 'read_document', 'export_document', 'read_audio', 'create_audio', 'tts'],
    labelKey: 'configSections.toolPolicy.permMedia',
    descKey: 'configSections.toolPolicy.permMediaDesc',
  },
  memory: {
    groupKey: 'group:memory',
    tools: ['memory_search', 'memory_get', 'memory_expand'],
    labelKey: 'configSections.toolPolicy.permMemory',
    descKey: 'configSections.toolPolicy.permMemoryDesc',
  },
  sessions: {
    groupKey: 'group:sessions',
    tools: ['sessions_list', 'sessions_history', 'spawn', 'session_status'],
    labelKey: 'configSections.toolPolicy.permSessions',
    descKey: 'configSections.toolPolicy.permSessionsDesc',
  },
  team: {
    groupKey: 'group:team',
    tools: ['team_tasks'],
    labelKey: 'configSections.toolPolicy.permTeam',
    descKey: 'configSections.toolPolicy.permTeamDesc',
  },
  skills: {
    groupKey: 'group:skills',
    tools: ['use_skill', 'skill_search'],
    labelKey: 'configSections.toolPolicy.permSkills',
    descKey: 'configSections.toolPolicy.permSkillsDesc',
  },
  fs: {
    groupKey: 'group:fs',
    tools: ['read_file', 'write_file', 'list_files', 'edit', 'json_patch'],
    labelKey: 'configSections.toolPolicy.permFs',
    descKey: 'configSections.toolPolicy.permFsDesc',
    danger: true,
  },
  automation: {
    groupKey: 'group:automation',
    tools: ['cron'],
    labelKey: 'configSections.toolPolicy.permAutomation',
    descKey: 'configSections.toolPolicy.permAutomationDesc',
  },
  browser: {
    groupKey: 'group:ui',
    tools: ['browser'],
    labelKey: 'configSections.toolPolicy.permBrowser',
    descKey: 'configSections.toolPolicy.permBrowserDesc',
  },
  runtime: {
    groupKey: 'group:runtime',
    tools: ['exec'],
    labelKey: 'configSections.toolPolicy.permRuntime',
    descKey: 'configSections.toolPolicy.permRuntimeDesc',
    danger: true,
  },
  mcp: {
    groupKey: 'group:mcp',
    tools: [],
    labelKey: 'configSections.toolPolicy.permMcp',
    descKey: 'configSections.toolPolicy.permMcpDesc',
    denyWhenOff: true,
  },
}

/** Groups that are shown together. */
export interface ToolPermissionCategory {
  id: 'customer' | 'media' | 'brain' | 'system'
  titleKey: TextKey<'agents'>
  descKey: TextKey<'agents'>
  danger?: boolean
  itemIds: ToolGroupId[]
}

export const TOOL_PERMISSION_CATEGORIES: ToolPermissionCategory[] = [
  {
    id: 'customer',
    titleKey: 'configSections.toolPolicy.categoryCustomer',
    descKey: 'configSections.toolPolicy.categoryCustomerDesc',
    itemIds: ['messaging', 'cskh_basic', 'knowledge', 'product_catalog', 'orders'],
  },
  {
    id: 'media',
    titleKey: 'configSections.toolPolicy.categoryMedia',
    descKey: 'configSections.toolPolicy.categoryMediaDesc',
    itemIds: ['web', 'media'],
  },
  {
    id: 'brain',
    titleKey: 'configSections.toolPolicy.categoryBrain',
    descKey: 'configSections.toolPolicy.categoryBrainDesc',
    itemIds: ['memory', 'sessions', 'team', 'skills'],
  },
  {
    id: 'system',
    titleKey: 'configSections.toolPolicy.categorySystem',
    descKey: 'configSections.toolPolicy.categorySystemDesc',
    danger: true,
    itemIds: ['fs', 'automation', 'browser', 'runtime', 'mcp'],
  },
]

/** `custom` means that the configuration matches no preset. */
export type ToolPreset = 'cskh' | 'ops' | 'full' | 'custom'

const CUSTOMER_CARE_TOOLS = [
  'product_catalog_search',
  'product_catalog_get',
  'product_catalog_send_media',
  'product_catalog_recommend',
  'knowledge_search',
  'knowledge_read',
  'knowledge_explore',
  'memory_search',
  'memory_get',
  'datetime',
  'wait',
  'read_image',
  'send_file',
  'link_resolve',
  'generate_public_url',
  'escalate_to_human',
]

const CUSTOMER_CARE_EXTRA_DENY = ['group:runtime', 'group:fs', 'exec']

const OPS_GROUP_IDS: ToolGroupId[] = [
  'sessions',
  'team',
  'fs',
  'knowledge',
  'web',
  'media',
  'memory',
  'automation',
  'runtime',
  'mcp',
]

const GROUPS = Object.entries(TOOL_PERMISSION_GROUPS) as [ToolGroupId, ToolPermissionGroup][]

/** The group of an entry in an allow or deny list, which is the key of a group or the name of a tool. */
function findPermissionGroup(entry: string): ToolGroupId | undefined {
  return GROUPS.find(([, group]) => group.groupKey === entry || group.tools.includes(entry))?.[0]
}

/** The groups whose switches are on. One allowed tool is enough to switch its group on. */
export function deriveEnabledGroups({ allow = [], deny = [] }: ToolsConfig): Set<ToolGroupId> {
  const denied = new Set(deny.map(findPermissionGroup))
  const allowed = new Set(allow.map(findPermissionGroup))
  const isOn = (id: ToolGroupId) => !denied.has(id) && (id === 'mcp' || allow.length === 0 || allowed.has(id))
  return new Set(GROUPS.map(([id]) => id).filter(isOn))
}

export function detectToolPreset(enabled: Set<ToolGroupId>, { allow = [], deny = [] }: ToolsConfig): ToolPreset {
  if (deny.length === 0 && (allow.length === 0 || enabled.size === GROUPS.length)) return 'full'
  if (allow.length === CUSTOMER_CARE_TOOLS.length && CUSTOMER_CARE_TOOLS.every((tool) => allow.includes(tool)))
    return 'cskh'
  if (enabled.size === OPS_GROUP_IDS.length && OPS_GROUP_IDS.every((id) => enabled.has(id))) return 'ops'
  return 'custom'
}

/**
 * Builds the configuration for the enabled groups. It keeps entries that belong to no group; only the allow list is
 * dropped when all groups are on.
 */
export function buildToolsConfig(enabled: Set<ToolGroupId>, current: ToolsConfig): ToolsConfig {
  const { allow: oldAllow = [], deny: oldDeny = [], ...rest } = current
  const ungroupedDeny = oldDeny.filter((entry) => !findPermissionGroup(entry))
  if (enabled.size === GROUPS.length)
    return { ...rest, ...listed('deny', ungroupedDeny), profile: rest.profile ?? 'full' }

  const keptAllow = oldAllow.filter((entry) => {
    const group = findPermissionGroup(entry)
    return !group || enabled.has(group)
  })
  const covered = new Set(keptAllow.map(findPermissionGroup))
  const added = GROUPS.filter(([id]) => enabled.has(id) && !covered.has(id) && id !== 'mcp').map(([id]) => id)
  const allow = [...keptAllow, ...added.flatMap(allowEntriesOf)]

  // An empty allow list means no restriction. Every group that is off then has to be denied by name.
  const off = GROUPS.filter(([id]) => !enabled.has(id))
  const toDeny = off.filter(([, group]) => allow.length === 0 || group.danger || group.denyWhenOff)
  const deny = [...ungroupedDeny, ...toDeny.flatMap(([id]) => denyEntriesOf(id))]
  return { ...rest, ...listed('allow', allow), ...listed('deny', deny) }
}

/** The configuration after these groups were switched on or off. */
export function switchToolGroups(current: ToolsConfig, ids: ToolGroupId[], on: boolean): ToolsConfig {
  const enabled = deriveEnabledGroups(current)
  for (const id of ids) on ? enabled.add(id) : enabled.delete(id)
  return buildToolsConfig(enabled, current)
}

export function applyToolPreset(preset: ToolPreset, current: ToolsConfig = {}): ToolsConfig {
  const { allow, deny, profile, ...rest } = current
  switch (preset) {
    case 'cskh':
      return { ...rest, allow: [...CUSTOMER_CARE_TOOLS], deny: ['group:mcp', ...CUSTOMER_CARE_EXTRA_DENY] }
    case 'ops': {
      const ids = OPS_GROUP_IDS.filter((id) => id !== 'mcp')
      const entries = ids.flatMap((id) => (id === 'runtime' ? ['group:runtime', 'exec'] : allowEntriesOf(id)))
      return { ...rest, allow: entries, profile: 'coding' }
    }
    case 'full':
      return { ...rest, profile: 'full' }
    default:
      return { ...current }
  }
}

/** The backend needs the names of the media tools in addition to their group. */
function allowEntriesOf(id: ToolGroupId): string[] {
  const { groupKey, tools } = TOOL_PERMISSION_GROUPS[id]
  return id === 'media' ? [groupKey, ...tools] : [groupKey]
}

/** The tool that runs commands is denied by its name, too. */
function denyEntriesOf(id: ToolGroupId): string[] {
  const { groupKey } = TOOL_PERMISSION_GROUPS[id]
  return id === 'runtime' ? [groupKey, 'exec'] : [groupKey]
}

/** Removes duplicates. An empty list is omitted. */
function listed(name: 'allow' | 'deny', entries: string[]): ToolsConfig {
  return entries.length > 0 ? { [name]: [...new Set(entries)] } : {}
}
