import { isPlainObject } from '@/foundation/data/is-equal'

/** What is known about an archive before it is imported. */
export interface AgentArchiveManifest {
  version: number
  format: string
  exported_at: string
  /** Empty if the archive contains none. */
  agent_key: string
  /** The sections in the archive. It can only be imported as a new agent if `agent_config` is true. */
  sections: Record<string, unknown>
}

type Fields = Record<string, unknown>

/** The lists in an agent record, and the section that each belongs to. */
const LISTS = {
  context_files: 'context_files',
  memories: 'memory',
  memory_docs: 'memory',
  cron_jobs: 'cron',
  user_profiles: 'user_profiles',
  user_overrides: 'user_overrides',
  workspace_files: 'workspace',
  episodic_summaries: 'episodic',
  evolution_metrics: 'evolution',
  evolution_suggestions: 'evolution',
}

const LOOSE_FIELDS = ['agent', 'team', ...Object.keys(LISTS)]

/** Reads the manifest of any known archive format. Returns undefined for other data. */
export function readAgentManifest(value: unknown): AgentArchiveManifest | undefined {
  if (!isPlainObject(value)) return
  const { manifest, agent } = value
  if (isPlainObject(manifest)) {
    const sections = isPlainObject(manifest.sections) ? manifest.sections : {}
    const hasConfig = !('agent' in value) || isPlainObject(agent)
    return toManifest(manifest, manifest, isFilled(sections) ? sections : sectionsOf(value, hasConfig))
  }
  if (isPlainObject(agent))
    return toManifest(value, agent, isPlainObject(agent.sections) ? agent.sections : sectionsOf(value, true))
  if (typeof value.version === 'number' && typeof value.format === 'string' && isFilled(value.sections))
    return toManifest(value, value, value.sections)
  if (LOOSE_FIELDS.some((field) => field in value)) return toManifest(value, value, sectionsOf(value, false))
}

function toManifest(head: Fields, named: Fields, sections: Fields): AgentArchiveManifest {
  const { version, format, exported_at } = head
  return {
    version: typeof version === 'number' && Number.isFinite(version) ? version : 1,
    format: textOf(format) || 'legacy-json',
    exported_at: textOf(exported_at),
    agent_key: textOf(named.agent_key),
    sections,
  }
}

function sectionsOf(value: Fields, hasConfig: boolean): Fields {
  const filled = Object.entries(LISTS).filter(([field]) => Array.isArray(value[field]) && value[field].length > 0)
  return { agent_config: hasConfig, ...Object.fromEntries(filled.map(([, section]) => [section, true])) }
}

function isFilled(value: unknown): value is Fields {
  return isPlainObject(value) && Object.keys(value).length > 0
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : ''
}
