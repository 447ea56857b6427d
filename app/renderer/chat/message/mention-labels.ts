import { translator } from '@/foundation/texts/translator'

/** A file or folder that is mentioned in a message or suggested in the composer. */
interface Mention {
  id: string
  path?: string
  label?: string
  source: string
  /** Shown instead of `source`. */
  sourceLabel?: string
}

/** Returns a short, readable name. A label that is just a stored path is reduced to its last segment. */
export function mentionDisplayLabel({ label = '', path, id }: Mention): string {
  const name = label.trim()
  const fullPath = path || id
  if (name && (!fullPath || isOwnName(name, fullPath))) return name
  return lastPathSegment(fullPath) || name
}

function isOwnName(name: string, fullPath: string): boolean {
  const workspacePath = normalizeWorkspacePath(fullPath)
  return (
    name !== withSlashes(fullPath) &&
    (!workspacePath || normalizeWorkspacePath(name) !== workspacePath) &&
    !looksLikeWorkspacePath(name)
  )
}

/** The path relative to the agent's workspace. */
export function mentionWorkspacePath({ path, id }: Mention): string {
  return normalizeWorkspacePath(path || id)
}

/** The name, source and path of a mention in one line, for tooltips. */
export function mentionDescription(mention: Mention): string {
  const path = mentionWorkspacePath(mention)
  return [
    translator.t('chat:message.mentionName', { name: mentionDisplayLabel(mention) || mention.id }),
    translator.t('chat:message.mentionSource', { source: mention.sourceLabel || mention.source.toUpperCase() }),
    ...(path ? [translator.t('chat:message.mentionPath', { path })] : []),
  ].join(' | ')
}

export function lastPathSegment(path: string): string {
  return withSlashes(path).split('/').filter(Boolean).at(-1) ?? ''
}

/** Removes the server's folder for workspaces, so that the path is relative to the workspace. */
export function normalizeWorkspacePath(path: string): string {
  const bare = withSlashes(path).replace(/^[a-z]:/i, '')
  return WORKSPACE_PATH_PREFIXES.reduce((rest, prefix) => rest.replace(prefix, ''), bare).replace(/^\/+/, '')
}

/** Applied in this order, each once. */
const WORKSPACE_PATH_PREFIXES = [
  /^\/?app\/data\/tenants\/[^/]+\/tavelmir-agent\/(teams|agents)\/[^/]+(\/|$)/i,
  /^\/?app\/data\/tenants\/[^/]+\/(teams|agents)\/[^/]+(\/|$)/i,
  /^\/?app\/data\/(teams|agents)\/[^/]+(\/|$)/i,
  /^\/?app\/workspace(\/|$)/i,
  /^\/?tenants\/[^/]+\/tavelmir-agent\/(teams|agents)\/[^/]+(\/|$)/i,
  /^\/?tenants\/[^/]+\/(teams|agents)\/[^/]+(\/|$)/i,
  /^\/?app\/data\//i,
  /^\/?workspace(\/|$)/i,
  /^\/?(teams|agents)\/[^/]+(\/|$)/i,
]

function looksLikeWorkspacePath(text: string): boolean {
  return /^(\/?(app\/data\/|app\/workspace\/|workspace\/|tenants\/[^/]+\/|(teams|agents)\/[^/]+\/)|[a-z]:\/)/i.test(
    withSlashes(text),
  )
}

function withSlashes(path: string): string {
  return path.replaceAll('\\', '/').trim()
}
