import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'
import { joinForAll, type Part } from './join-parts.ts'
import { speakersByNamespace } from './texts-with-code.ts'

const FOLDER = join(import.meta.dirname, '../app/renderer/texts')
const LANGUAGES = ['en', 'vi']
const NAME = /^texts:(\d+)\.(\w+)$/

interface TextPart extends Part {
  namespace: string
}

/**
 * Builds few files of texts, each with the namespaces that the same screens need, in place of one for each namespace.
 */
export class TextFiles {
  #files: string[][] = []

  /** Takes the pages of all screens, and those whose texts stay apart. */
  arrange(pages: Set<string>, apart: Set<string>) {
    const parts = [...speakersByNamespace(pages)].map(
      ([namespace, neededBy]): TextPart => ({ namespace, neededBy, size: sizeOf(namespace), imports: new Set() }),
    )
    this.#files = joinForAll(parts, pages, apart).map((joined) => joined.map(({ namespace }) => namespace))
  }

  /** The modules that hold these namespaces. */
  modulesFor(namespaces: string[], language: string): string[] {
    const files = this.#files.flatMap((file, at) => (namespaces.some((name) => file.includes(name)) ? [at] : []))
    return files.map((at) => `\0texts:${at}.${language}`)
  }

  readonly plugin: Plugin = {
    name: 'text-files',
    apply: 'build',
    enforce: 'pre',
    resolveId: { filter: { id: NAME }, handler: (id) => `\0${id}` },
    load: {
      filter: { id: /^\0texts:/ },
      handler: (id) => {
        const [, at, language] = NAME.exec(id.slice(1)) ?? []
        const names = this.#files[Number(at)] ?? []
        const imports = names.map((name, index) => `import t${index} from '${join(FOLDER, `${name}.${language}.ts`)}'`)
        const entries = names.map((name, index) => `'${name}': t${index}`)
        return [...imports, `export default { ${entries.join()} }`].join('\n')
      },
    },
    // The translator finds its texts by the names of their sources.
    transform: {
      filter: { id: /\/texts\/translator\.ts$/ },
      handler: (code) => {
        const entries = this.#files.flatMap((names, at) =>
          names.flatMap((name) =>
            LANGUAGES.map(
              (language) =>
                `'../../texts/${name}.${language}.ts': async () => (await import('texts:${at}.${language}')).default['${name}']`,
            ),
          ),
        )
        return { code: code.replace(/import\.meta\.glob(<\w+>)?\([^)]*\)/, `({ ${entries.join()} })`), map: null }
      },
    },
  }
}

function sizeOf(namespace: string): number {
  return gzipSync(readFileSync(join(FOLDER, `${namespace}.en.ts`))).length
}
