import { readdirSync, readFileSync } from 'node:fs'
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
    const speakers = speakersByNamespace(pages)
    // Also those that no screen names, since code may ask for them by itself.
    const namespaces = readdirSync(FOLDER).flatMap((file) => /^(.+)\.en\.ts$/.exec(file)?.[1] ?? [])
    const parts = namespaces.map((namespace): TextPart => {
      const neededBy = speakers.get(namespace) ?? new Set()
      return { namespace, neededBy, size: sizeOf(namespace), imports: new Set() }
    })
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
      filter: { id: [/^\0texts:/, /\/foundation\/texts\/read-texts\.ts$/] },
      handler: (id) => {
        const [, at, language] = NAME.exec(id.slice(1)) ?? []
        return { code: at && language ? this.#file(Number(at), language) : this.#reader(), moduleType: 'js' }
      },
    },
  }

  #file(at: number, language: string): string {
    const names = this.#files[at] ?? []
    const imports = names.map((name, index) => `import t${index} from '${join(FOLDER, `${name}.${language}.ts`)}'`)
    const entries = names.map((name, index) => `'${name}': t${index}`)
    return [...imports, `export default { ${entries.join()} }`].join('\n')
  }

  /** What `read-texts.ts` does, for these files. */
  #reader(): string {
    const loaders = LANGUAGES.map(
      (language) => `${language}: [${this.#files.map((_, at) => `() => import('texts:${at}.${language}')`).join()}]`,
    )
    return `
      import { loadCode } from '@/foundation/connection/load-code'
      const files = { ${loaders.join()} }
      const namespaces = ${JSON.stringify(this.#files.map((names) => names.join(' ')))}
      export async function readTexts(namespace, language) {
        const at = namespaces.findIndex((names) => names.split(' ').includes(namespace))
        if (at < 0) throw new Error('No texts "' + namespace + '"')
        return (await loadCode(files[language][at])).default[namespace]
      }`
  }
}

function sizeOf(namespace: string): number {
  return gzipSync(readFileSync(join(FOLDER, `${namespace}.en.ts`))).length
}
