import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import type { Plugin } from 'vite'

const ROOT = resolve('app/renderer')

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
    config: () => ({ define: { 'import.meta.env.START_TEXTS': list(join(ROOT, 'main.tsx')) } }),
    transform(code, id) {
      if (!id.startsWith(ROOT) || !/\.tsx?$/.test(id)) return
      let isChanged = false
      const changed = code.replace(/\bimport\(\s*(["'])([^"']+)\1\s*\)/g, (call, _, name) => {
        const file = fileOf(name, id)
        const names = file ? list(file) : '[]'
        if (names === '[]') return call
        isChanged = true
        return `withTexts(${call}, ${names})`
      })
      if (!isChanged) return
      return { code: `import { withTexts } from '@/foundation/texts/with-texts';${changed}`, map: null }
    },
  }
}

function list(file: string): string {
  return JSON.stringify([...namespacesOf(file)].sort())
}

/** What a file and everything that it imports at once speak by. */
function namespacesOf(file: string, seen = new Set<string>()): Set<string> {
  const names = new Set<string>()
  if (seen.has(file)) return names
  seen.add(file)
  const code = readFileSync(file, 'utf8')
  for (const [, given = ''] of code.matchAll(/\buseTexts\(([^)]*)\)/g))
    for (const [, name = ''] of given.matchAll(/'([\w-]+)'/g)) names.add(name)
  for (const [, name = ''] of code.matchAll(/^(?:import|export)\b(?!\s+type\b)[^'"`;]*['"]([^'"]+)['"]/gm)) {
    const imported = fileOf(name, file)
    if (imported) for (const one of namespacesOf(imported, seen)) names.add(one)
  }
  return names
}

/** The file behind the name of an import, for code of our own. */
function fileOf(name: string, importer: string): string | undefined {
  if (!/^(@\/|\.)/.test(name)) return
  const path = name.startsWith('@/') ? join(ROOT, name.slice(2)) : join(dirname(importer), name)
  return [`${path}.tsx`, `${path}.ts`].find(existsSync)
}
