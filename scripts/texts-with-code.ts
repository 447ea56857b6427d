import { existsSync, readFileSync, statSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import type { Plugin } from 'vite'

const ROOT = resolve('app/renderer')
const START = join(ROOT, 'main.tsx')
const LOADED = /\bimport\(\s*(["'])([^"']+)\1\s*\)/g

/**
 * Lets code that is loaded on first use come with its texts: every `import('./hooks-page')` also loads the namespaces
 * that the page and all it imports name in `useTexts`. Otherwise the texts would be asked for only once the code runs,
 * and the screen would wait a second time. `import.meta.env.START_TEXTS` names those of the start.
 */
export function textsWithCode(): Plugin {
  return {
    name: 'texts-with-code',
    // Tests ask for the texts they need.
    apply: (_, { mode }) => mode !== 'test',
    config: () => ({ define: { 'import.meta.env.START_TEXTS': JSON.stringify(namespacesOf(START)) } }),
    transform(code, id) {
      if (!id.startsWith(ROOT) || !/\.tsx?$/.test(id)) return
      let isChanged = false
      const changed = code.replace(LOADED, (call, _, name) => {
        const file = fileOf(name, id)
        const names = file ? namespacesOf(file) : []
        if (names.length === 0) return call
        isChanged = true
        return `withTexts(${call}, ${JSON.stringify(names)})`
      })
      if (!isChanged) return
      return { code: `import { withTexts } from '@/foundation/texts/with-texts';${changed}`, map: null }
    },
  }
}

/** The namespaces by which a file and everything that it imports at once speak. */
export function namespacesOf(file: string): string[] {
  return [...new Set(importsOf(file).flatMap((one) => read(one).speaks))].sort()
}

/** Which code speaks by each namespace: the start, these pages, and all that they load on demand. */
export function speakersByNamespace(pages: Iterable<string>): Map<string, Set<string>> {
  const speakers = new Set([START, ...pages])
  const byNamespace = new Map<string, Set<string>>()
  // Grows while it is gone through.
  for (const speaker of speakers) {
    for (const name of namespacesOf(speaker)) byNamespace.set(name, (byNamespace.get(name) ?? new Set()).add(speaker))
    for (const file of importsOf(speaker)) for (const loaded of read(file).loads) speakers.add(loaded)
  }
  return byNamespace
}

/** The file itself and everything that it imports at once. */
function importsOf(file: string): string[] {
  const files = new Set([file])
  for (const one of files) for (const imported of read(one).imports) files.add(imported)
  return [...files]
}

interface Source {
  changedAt: number
  speaks: string[]
  imports: string[]
  loads: string[]
}

const sources = new Map<string, Source>()

function read(file: string): Source {
  const changedAt = statSync(file).mtimeMs
  const known = sources.get(file)
  if (known?.changedAt === changedAt) return known
  const code = readFileSync(file, 'utf8')
  const named = [...code.matchAll(/\buseTexts\(([^)]*)\)/g)].flatMap(([, names = '']) => [
    ...names.matchAll(/'([\w-]+)'/g),
  ])
  const imported = code.matchAll(/^(?:import|export)\b(?!\s+type\b)[^'"`;]*['"]([^'"]+)['"]/gm)
  const source = {
    changedAt,
    speaks: named.map(([, name = '']) => name),
    imports: [...imported].flatMap(([, name = '']) => fileOf(name, file) ?? []),
    loads: [...code.matchAll(LOADED)].flatMap(([, , name = '']) => fileOf(name, file) ?? []),
  }
  sources.set(file, source)
  return source
}

/** The file behind the name of an import, for code of our own. */
export function fileOf(name: string, importer: string): string | undefined {
  if (!/^(@\/|\.)/.test(name)) return
  const path = name.startsWith('@/') ? join(ROOT, name.slice(2)) : join(dirname(importer), name)
  return [`${path}.tsx`, `${path}.ts`].find(existsSync)
}
