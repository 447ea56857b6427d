import { gzipSync } from 'node:zlib'
import type { Rolldown } from 'vite'
import { joinForAll, type Part } from './join-parts.ts'

type Name = Extract<Rolldown.CodeSplittingGroup['name'], (...given: never[]) => unknown>
type Context = Parameters<Name>[1]

interface CodePart extends Part {
  modules: string[]
}

interface Wishes {
  /** The page from which everything is loaded. */
  entry: string
  /** Of all screens. */
  pages: Set<string>
  /** Those who must load little, so that what they share with others is a file of its own. */
  apart: Set<string>
}

/**
 * Puts code that several screens share into few files. By itself the bundler makes one of each set of modules that the
 * same screens need: hundreds, most of them tiny.
 */
export function sharedCode(wishes: () => Wishes): Rolldown.CodeSplittingGroup {
  const used = new Set<string>()
  let names: Map<string, string> | undefined
  return {
    debugName: 'shared code',
    // Called for all modules before the first name is asked for.
    test: (id) => {
      used.add(id)
      return true
    },
    name: (id, context) => {
      names ??= nameFiles(wishes(), used, context)
      return names.get(id)
    },
    includeDependenciesRecursively: false,
  }
}

function nameFiles({ entry, pages, apart }: Wishes, used: Set<string>, context: Context): Map<string, string> {
  const { onDemand, neededBy } = followImports(entry, used, context)
  const parts = new Map<string, CodePart>()
  const partOf = new Map<string, CodePart>()
  for (const [id, needs] of neededBy) {
    // What is loaded by its own name keeps a file of its own.
    const key = onDemand.has(id) ? id : [...needs].join()
    const part = parts.get(key) ?? { modules: [], size: 0, neededBy: needs, imports: new Set() }
    part.modules.push(id)
    // Without its names and comments it takes half.
    part.size += gzipSync(context.getModuleInfo(id)?.code ?? '', { level: 1 }).length / 2
    parts.set(key, part)
    partOf.set(id, part)
  }
  for (const [id, part] of partOf)
    for (const imported of context.getModuleInfo(id)?.importedIds ?? []) {
      const other = partOf.get(imported)
      if (other && other !== part) part.imports.add(other)
    }

  const shared = [...parts].flatMap(([key, part]) => (onDemand.has(key) || part.neededBy.size === 1 ? [] : [part]))
  const files = joinForAll(shared, pages, apart)
  return new Map(
    files.flatMap((joined, at) => joined.flatMap(({ modules }) => modules.map((id) => [id, `shared-${at}`] as const))),
  )
}

/** What is loaded on demand, and which of that needs each module that isn't there from the start. */
function followImports(entry: string, used: Set<string>, context: Context) {
  const closureOf = (id: string, seen = new Set<string>()) => {
    if (seen.has(id)) return seen
    seen.add(id)
    for (const imported of context.getModuleInfo(id)?.importedIds ?? []) closureOf(imported, seen)
    return seen
  }
  const initial = closureOf(entry)
  const onDemand = new Set<string>()
  const neededBy = new Map<string, Set<string>>()
  const follow = (ids: Set<string>) => {
    for (const id of ids)
      for (const wanted of context.getModuleInfo(id)?.dynamicallyImportedIds ?? []) {
        if (initial.has(wanted) || onDemand.has(wanted)) continue
        onDemand.add(wanted)
        const closure = closureOf(wanted)
        for (const one of closure)
          if (used.has(one) && !initial.has(one)) neededBy.set(one, (neededBy.get(one) ?? new Set()).add(wanted))
        follow(closure)
      }
  }
  follow(initial)
  return { onDemand, neededBy }
}
