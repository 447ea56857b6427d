import type { Skill } from './use-skills'

const KINDS = [
  { kind: 'system', prefix: '' },
  { kind: 'python', prefix: 'pip:' },
  { kind: 'node', prefix: 'npm:' },
] as const

/** Without what tells where it is installed from. */
export function depName(dep: string): string {
  return dep.replace(/^(pip|npm):/, '')
}

/** What the skills lack, each once. */
export function missingDepsOf(skills: Skill[]): string[] {
  return [...new Set(skills.flatMap(({ missing_deps }) => missing_deps ?? []))]
}

/** By where they are installed from. What comes from elsewhere can't be installed here and is left out. */
export function groupDeps(deps: string[]) {
  return KINDS.map(({ kind, prefix }) => ({
    kind,
    deps: deps.filter((dep) => (prefix ? dep.startsWith(prefix) : !dep.includes(':'))),
  })).filter(({ deps }) => deps.length > 0)
}

const MOST_NAMED = 3

/** For a line in a list: the first names, then how many there are besides. */
export function summarizeDeps(deps: string[]): string {
  const names = deps.slice(0, MOST_NAMED).map(depName)
  return [...names, ...(deps.length > MOST_NAMED ? [`+${deps.length - MOST_NAMED}`] : [])].join(', ')
}
