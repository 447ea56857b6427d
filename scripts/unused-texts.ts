import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { parseSync } from 'vite'
import type { TextGroup } from '../app/renderer/foundation/texts/dictionary'
import { dashboardImports } from './area-imports'

const ROOT = 'app/renderer'

interface Source {
  /** The text namespaces that the file uses. */
  namespaces: string[]
  /** All string literals and property names. In templates, "*" replaces each expression. */
  names: string[]
}

/** Returns the keys of unused texts, such as `orders:title`. `texts` contains the texts of each namespace. */
export function unusedTexts(texts: Record<string, TextGroup>): string[] {
  const files = sourcesIn(ROOT).filter((file) => !file.startsWith('texts/'))
  const sourcesByFile = new Map(files.map((file) => [file, readSource(readFileSync(join(ROOT, file), 'utf8'))]))
  const imports = dashboardImports()
  const sources = [...sourcesByFile].map(([file, { namespaces, names }]) => {
    if (namespaces.length > 0) return { namespaces, names }
    // A file without a namespace may list keys for the files that it is connected to by an import, or use their `t`.
    const neighbours = imports.flatMap(({ from, to }) => (from === file ? to : to === file ? from : []))
    return { namespaces: neighbours.flatMap((one) => sourcesByFile.get(one)?.namespaces ?? []), names }
  })
  const backend = sourcesIn('backend').map((file) => readSource(readFileSync(join('backend', file), 'utf8')))
  return findUnused(texts, sources, backend)
}

/**
 * A key is used if the code contains it, or contains a template that can produce it, such as `status.${value}`. The
 * words that replace `${value}` must occur in the dashboard or in the backend. Words with an underscore, such as
 * `not_found`, always count, because they may only be known to the server.
 */
export function findUnused(texts: Record<string, TextGroup>, sources: Source[], backend: Source[] = []): string[] {
  const all = [...sources, ...backend].flatMap(({ names }) => names)
  const words = new Set(all.flatMap((name) => name.toLowerCase().split(/\W/)))
  const isWord = (word: string) => word.includes('_') || words.has(word.toLowerCase())
  const usedKeys = new Map(Object.keys(texts).map((namespace) => [namespace, new Set<string>()]))
  for (const { namespaces, names } of sources)
    for (const name of names) {
      const [, namespace = '', key = ''] = /^([\w*-]+):(.+)$/.exec(name) ?? []
      usedKeys.get(namespace)?.add(key)
      for (const one of namespaces) usedKeys.get(one)?.add(name)
    }
  return Object.entries(texts).flatMap(([namespace, group]) => {
    const used = usedKeys.get(namespace) ?? new Set()
    const templates = [...used]
      .filter((name) => /^[\w.]*\*[\w.*]*$/.test(name) && name !== '*')
      .map((name) => new RegExp(`^${name.replaceAll('.', '\\.').replaceAll('*', '(.+)')}$`))
    const matchesTemplate = (key: string) =>
      templates.some((one) => one.exec(key)?.slice(1).join('.').split('.').every(isWord))
    return keysOf(group)
      .filter((key) => ![key, key.replace(/_(one|other)$/, '')].some((one) => used.has(one) || matchesTemplate(one)))
      .map((key) => `${namespace}:${key}`)
  })
}

export function readSource(code: string): Source {
  const names: string[] = []
  JSON.stringify(parseSync('source.tsx', code).program, (_, node) => {
    if (node?.type === 'Literal' && typeof node.value === 'string') names.push(node.value)
    if (node?.type === 'TemplateLiteral')
      names.push(node.quasis.map(({ value }: { value: { cooked: string } }) => value.cooked).join('*'))
    if (/^(TSPropertySignature|Property)$/.test(node?.type) && node.key.name) names.push(node.key.name)
    return node
  })
  const namespaces = [...code.matchAll(/\b(?:useTexts\(\s*|(?:TextKey|Texts)<)'([\w-]+)'/g)]
  return { namespaces: namespaces.map(([, name = '']) => name), names }
}

function keysOf(texts: TextGroup, group = ''): string[] {
  return Object.entries(texts).flatMap(([name, text]) =>
    typeof text === 'string' ? `${group}${name}` : keysOf(text, `${group}${name}.`),
  )
}

function sourcesIn(folder: string): string[] {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => /(?<!\.test)\.tsx?$/.test(name))
}
