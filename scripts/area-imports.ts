import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { parseSync } from 'vite'

const ROOT = 'app/renderer'
/** Their subjects stand for themselves. */
const AREAS_OF_SUBJECTS = ['resources', 'inbox', 'knowledge', 'commerce', 'operations', 'admin']

interface FileImport {
  from: string
  to: string
}

/** What the files of the dashboard import from each other, for their types too. */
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

/** The imports that lead from an area over others back to it, when there are such. */
export function findCircle(imports: FileImport[]): FileImport[] | undefined {
  const needs = new Map<string, Set<string>>()
  for (const { from, to } of imports) {
    const [area, other] = [areaOf(from), areaOf(to)]
    if (area !== other) needs.set(area, (needs.get(area) ?? new Set()).add(other))
  }
  for (const start of needs.keys()) {
    const way = wayBack(start, needs)
    if (!way) continue
    return imports.filter(({ from, to }) =>
      way.some((area, index) => areaOf(from) === area && areaOf(to) === way[index + 1]),
    )
  }
}

/** The shortest way from an area back to itself, which stands at both ends. */
function wayBack(start: string, needs: Map<string, Set<string>>): string[] | undefined {
  const seen = new Set<string>()
  const ways = [[start]]
  for (const way of ways) {
    for (const next of needs.get(way.at(-1) ?? '') ?? []) {
      if (next === start) return [...way, next]
      if (!seen.has(next)) ways.push([...way, next])
      seen.add(next)
    }
  }
}

/** Where a file belongs: `chat`, `inbox/care`, or `commerce` for what its subjects share. */
function areaOf(file: string): string {
  const [area = '', subject = '', ...rest] = file.split('/')
  // The foundation loads the texts, and they add their keys to its types.
  if (area === 'texts') return 'foundation'
  return AREAS_OF_SUBJECTS.includes(area) && rest.length > 0 ? `${area}/${subject}` : area
}
