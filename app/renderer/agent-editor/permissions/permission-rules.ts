import { getOwn } from '@/foundation/data/is-equal'
import type { ContactMap, ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import type { Texts } from '@/foundation/texts/use-texts'
import type { ComboboxOption } from '@/foundation/ui/combobox'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'

/** Whether a user may change one type of the agent's configuration through chat, and in which conversations. */
export interface ConfigPermission {
  id: string
  /** `agent` (direct conversations), `group:*`, `group:<channel>:<chat id>`, `*`, or any other text typed by a user. */
  scope: string
  /** A value of `PERMISSION_CONFIG_TYPES`. */
  configType: string
  userId: string
  /** `allow` or `deny`. */
  permission: string
  /** The user's name when the rule was created. */
  metadata?: { displayName?: string; username?: string }
}

export const FILE_WRITER = 'file_writer'

export const PERMISSION_CONFIG_TYPES = [
  { value: FILE_WRITER, label: 'File Writer', description: 'permissions.types.file_writer' },
  { value: 'heartbeat', label: 'Heartbeat', description: 'permissions.types.heartbeat' },
  { value: 'cron', label: 'Cron', description: 'permissions.types.cron' },
  { value: 'context_files', label: 'Context Files', description: 'permissions.types.context_files' },
  { value: '*', label: 'All (*)', description: 'permissions.types.all' },
] as const

/** The scopes for a rule of this type. File writers have no direct scope, because files are written in group chats. */
export function buildPermissionScopeOptions(type: string, targets: HeartbeatTarget[]): ComboboxOption[] {
  return [
    ...(type === FILE_WRITER ? [] : [{ value: 'agent', label: 'Agent (DM)' }]),
    { value: 'group:*', label: 'All Groups' },
    ...targets
      .filter(({ kind }) => kind === 'group')
      .map((target) => ({ value: scopeOf(target), label: labelOf(target) })),
    { value: '*', label: 'Global (*)' },
  ]
}

/** The label of a scope in the list. Unknown scopes are shown unchanged. */
export function permissionScopeLabel(scope: string, targets: HeartbeatTarget[], t: Texts<'agents'>['t']): string {
  if (scope === 'agent') return t('permissions.scopes.agent')
  if (scope === 'group:*') return t('permissions.scopes.allGroups')
  if (scope === '*') return t('permissions.scopes.global')
  const target = targets.find((one) => scopeOf(one) === scope)
  return target ? labelOf(target) : scope
}

/** The name stored with the rule, or else the contact's current name. A bare number gets a label. */
export function fileWriterName(rule: ConfigPermission, resolve: ResolveContact, t: Texts<'agents'>['t']): string {
  const label = rule.metadata?.displayName || formatUserLabel(rule.userId, resolve)
  return /^#?-?\d+$/.test(label) ? t('permissions.user', { id: rule.userId }) : label
}

/** The name to store with a rule. Undefined if the contact's name is unknown. */
export function permissionMetadata(userId: string, contacts: ContactMap | undefined): ConfigPermission['metadata'] {
  const contact = getOwn(contacts, userId)
  if (!contact?.display_name && !contact?.username) return undefined
  return { displayName: contact.display_name ?? '', username: contact.username ?? '' }
}

function scopeOf({ channel, chatId }: HeartbeatTarget): string {
  return `group:${channel}:${chatId}`
}

function labelOf({ title, chatId }: HeartbeatTarget): string {
  return title ? `${title} (${chatId})` : chatId
}
