import type { Skill } from './use-skills'

const KINDS = [
  { kind: 'system', prefix: '' },
  { kind: 'python', prefix: 'pip:' },
  { kind: 'node', prefix: 'npm:' },
] as const

/** The name without the prefix of its package manager. */
export function depName(dep: string): string {
  return dep.replace(/^(pip|npm):/, '')
}

/** The missing dependencies of these skills, without duplicates. */
export function missingDepsOf(skills: Skill[]): string[] {
  return [...new Set(skills.flatMap(({ missing_deps }) => missing_deps ?? []))]
}

/** Groups dependencies by package manager. Those of other package managers can't be installed here and are left out. */
export function groupDeps(deps: string[]) {
  return KINDS.map(({ kind, prefix }) => ({
    kind,
    deps: deps.filter((dep) => (prefix ? dep.startsWith(prefix) : !dep.includes(':'))),
  })).filter(({ deps }) => deps.length > 0)
}

const MAX_NAMES = 3

/** A short text for a row: the first names, and the number of further ones. */
export function summarizeDeps(deps: string[]): string {
  const names = deps.slice(0, MAX_NAMES).map(depName)
  return [...names, ...(deps.length > MAX_NAMES ? [`+${deps.length - MAX_NAMES}`] : [])].join(', ')
}
