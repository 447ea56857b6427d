import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { parseSync } from 'vite'
import type { TextGroup } from '../app/renderer/foundation/texts/dictionary'
import { dashboardImports } from './area-imports'

const ROOT = 'app/renderer'

interface Source {
  /** The namespaces by which it speaks. */
  speaks: string[]
  /** All that stands in quotes, and the names of properties. A "*" is what a template fills in. */
  names: string[]
}

/** The keys of texts that no code asks for: `orders:title`. `texts` are those of each namespace. */
export function unusedTexts(texts: Record<string, TextGroup>): string[] {
  const files = sourcesIn(ROOT).filter((file) => !file.startsWith('texts/'))
  const own = new Map(files.map((file) => [file, readSource(readFileSync(join(ROOT, file), 'utf8'))]))
  const imports = dashboardImports()
  const sources = [...own].map(([file, { speaks, names }]) => {
    if (speaks.length > 0) return { speaks, names }
    // Its neighbours speak by the keys that it lists, or hand it their `t`.
    const neighbours = imports.flatMap(({ from, to }) => (from === file ? to : to === file ? from : []))
    return { speaks: neighbours.flatMap((one) => own.get(one)?.speaks ?? []), names }
  })
  const backend = sourcesIn('backend').map((file) => readSource(readFileSync(join('backend', file), 'utf8')))
  return findUnused(texts, sources, backend)
}

/**
 * A key is used where it stands whole, and where a template makes it (`status.${value}`) of words that stand somewhere,
 * if only in the backend. Words such as `not_found` may come from the platform alone.
 */
export function findUnused(texts: Record<string, TextGroup>, sources: Source[], backend: Source[] = []): string[] {
  const all = [...sources, ...backend].flatMap(({ names }) => names)
  const words = new Set(all.flatMap((name) => name.toLowerCase().split(/\W/)))
  const isWord = (word: string) => word.includes('_') || words.has(word.toLowerCase())
  const askedOf = new Map(Object.keys(texts).map((namespace) => [namespace, new Set<string>()]))
  for (const { speaks, names } of sources)
    for (const name of names) {
      const [, namespace = '', key = ''] = /^([\w*-]+):(.+)$/.exec(name) ?? []
      askedOf.get(namespace)?.add(key)
      for (const one of speaks) askedOf.get(one)?.add(name)
    }
  return Object.entries(texts).flatMap(([namespace, group]) => {
    const asked = askedOf.get(namespace) ?? new Set()
    const made = [...asked]
      .filter((name) => /^[\w.]*\*[\w.*]*$/.test(name) && name !== '*')
      .map((name) => new RegExp(`^${name.replaceAll('.', '\\.').replaceAll('*', '(.+)')}$`))
    const isMade = (key: string) => made.some((one) => one.exec(key)?.slice(1).join('.').split('.').every(isWord))
    return keysOf(group)
      .filter((key) => ![key, key.replace(/_(one|other)$/, '')].some((one) => asked.has(one) || isMade(one)))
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
  const speaks = [...code.matchAll(/\b(?:useTexts\(\s*|(?:TextKey|Texts)<)'([\w-]+)'/g)]
  return { speaks: speaks.map(([, name = '']) => name), names }
}

function keysOf(texts: TextGroup, group = ''): string[] {
  return Object.entries(texts).flatMap(([name, text]) =>
    typeof text === 'string' ? `${group}${name}` : keysOf(text, `${group}${name}.`),
  )
}

function sourcesIn(folder: string): string[] {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => /(?<!\.test)\.tsx?$/.test(name))
}
