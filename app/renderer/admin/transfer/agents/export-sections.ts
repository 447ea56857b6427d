import type { TextKey } from '@/foundation/texts/translator'

/** The number of items of each kind in an agent. */
export type AgentExportPreview = Partial<
  Record<
    | 'context_files'
    | 'user_context_files_users'
    | 'user_profiles'
    | 'user_overrides'
    | 'memory_global'
    | 'memory_per_user'
    | 'cron_jobs'
    | 'workspace_files',
    number
  >
>

/** A part of an agent that can be exported or imported. */
export interface ExportSection {
  id: string
  labelKey: TextKey<'import-export'>
  /** Always exported. */
  required?: boolean
  count?: number
  /** Shown instead of the number. */
  countLabel?: string
  /** The subsections. */
  children?: ExportSection[]
}

export function exportSections(preview: AgentExportPreview = {}): ExportSection[] {
  const { user_context_files_users: users = 0, memory_global = 0, memory_per_user = 0 } = preview
  const docs = memory_global + memory_per_user
  return [
    { id: 'config', labelKey: 'sections.config', required: true },
    { id: 'context_files', labelKey: 'sections.context_files', count: preview.context_files },
    {
      id: 'user_data',
      labelKey: 'sections.user_data',
      count: users,
      countLabel: `${users} users`,
      children: [
        { id: 'user_context_files', labelKey: 'sections.user_context_files', count: users },
        { id: 'user_profiles', labelKey: 'sections.user_profiles', count: preview.user_profiles },
        { id: 'user_overrides', labelKey: 'sections.user_overrides', count: preview.user_overrides },
      ],
    },
    {
      id: 'memory',
      labelKey: 'sections.memory',
      count: docs,
      countLabel: `${docs} docs`,
      children: [
        { id: 'memory_global', labelKey: 'sections.memory_global', count: memory_global },
        { id: 'memory_per_user', labelKey: 'sections.memory_per_user', count: memory_per_user },
      ],
    },
    { id: 'cron', labelKey: 'sections.cron', count: preview.cron_jobs },
    { id: 'workspace', labelKey: 'sections.workspace', count: preview.workspace_files },
  ]
}

const MEMORY = ['memory', 'memory_global', 'memory_per_user']
const USER_DATA = ['user_data', 'user_context_files', 'user_profiles', 'user_overrides']

export const EXPORT_PRESETS = {
  minimal: ['config', 'context_files'],
  standard: ['config', 'context_files', 'memory', 'cron'],
  complete: ['config', 'context_files', ...USER_DATA, ...MEMORY, 'cron', 'workspace'],
}

/** The sections that an existing agent can import from an archive. */
export const MERGE_SECTIONS: ExportSection[] = [
  { id: 'context_files', labelKey: 'sections.context_files' },
  { id: 'memory', labelKey: 'sections.memory' },
  { id: 'cron', labelKey: 'sections.cron' },
  { id: 'user_profiles', labelKey: 'sections.user_profiles' },
  { id: 'user_overrides', labelKey: 'sections.user_overrides' },
  { id: 'workspace', labelKey: 'sections.workspace' },
]

/** The sections to request. The server only accepts whole sections, and no user data. */
export function requestedSections(selected: Set<string>): string {
  return [...selected].filter((id) => !id.startsWith('memory_') && !id.startsWith('user_')).join(',')
}

export function isSameSet(a: Iterable<string>, b: Iterable<string>): boolean {
  return [...a].sort().join() === [...b].sort().join()
}
