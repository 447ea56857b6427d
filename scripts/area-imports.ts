import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { parseSync } from 'vite'

const ROOT = 'app/renderer'
/** Areas whose subfolders, the subjects, are checked like areas of their own. */
const AREAS_OF_SUBJECTS = ['resources', 'inbox', 'knowledge', 'commerce', 'operations', 'admin']

interface FileImport {
  from: string
  to: string
}

/** Returns all imports between files of the dashboard, including type imports. */
export function dashboardImports(): FileImport[] {
  const sources = readdirSync(ROOT, { recursive: true, encoding: 'utf8' })
    .filter((name) => /\.tsx?$/.test(name))
    .map((name) => join(ROOT, name))
  const known = new Set(sources)
  return sources.flatMap((source) =>
    importedNames(readFileSync(source, 'utf8')).flatMap((name) => {
      const path = name.startsWith('@/') ? join(ROOT, name.slice(2)) : join(dirname(source), name)
      const file = [path, `${path}.ts`, `${path}.tsx`].find((one) => known.has(one))
      return file ? [{ from: relative(ROOT, source), to: relative(ROOT, file) }] : []
    }),
  )
}

export function importedNames(code: string): string[] {
  const { staticImports, staticExports, dynamicImports } = parseSync('source.tsx', code).module
  return [
    ...staticImports.map(({ moduleRequest }) => moduleRequest.value),
    ...staticExports.flatMap(({ entries }) => entries.map(({ moduleRequest }) => moduleRequest?.value ?? '')),
    ...dynamicImports.map(({ moduleRequest }) => code.slice(moduleRequest.start + 1, moduleRequest.end - 1)),
  ].filter((name) => /^(@\/|\.)/.test(name))
}

/** Returns the imports that form a cycle between areas, if there is one. */
export function findImportCycle(imports: FileImport[]): FileImport[] | undefined {
  const importsOf = new Map<string, Set<string>>()
  for (const { from, to } of imports) {
    const [area, other] = [areaOf(from), areaOf(to)]
    if (area !== other) importsOf.set(area, (importsOf.get(area) ?? new Set()).add(other))
  }
  for (const start of importsOf.keys()) {
    const path = findPathBack(start, importsOf)
    if (!path) continue
    return imports.filter(({ from, to }) =>
      path.some((area, index) => areaOf(from) === area && areaOf(to) === path[index + 1]),
    )
  }
}

/** The shortest path from an area back to itself. The area is its first and its last entry. */
function findPathBack(start: string, importsOf: Map<string, Set<string>>): string[] | undefined {
  const seen = new Set<string>()
  const paths = [[start]]
  for (const path of paths) {
    for (const next of importsOf.get(path.at(-1) ?? '') ?? []) {
      if (next === start) return [...path, next]
      if (!seen.has(next)) paths.push([...path, next])
      seen.add(next)
    }
  }
}

/** Returns the area of a file: `chat`, `inbox/care`, or `commerce` for the files that its subjects share. */
function areaOf(file: string): string {
  const [area = '', subject = '', ...rest] = file.split('/')
  // Texts belong to the foundation, which loads them and has their keys in its types.
  if (area === 'texts') return 'foundation'
  return AREAS_OF_SUBJECTS.includes(area) && rest.length > 0 ? `${area}/${subject}` : area
}
