import { loadCode } from '../connection/load-code'
import type { TextGroup } from './dictionary'

const files = import.meta.glob<TextGroup>('../../texts/*.{en,vi}.ts', { import: 'default' })

/**
 * Loads the texts of a namespace. The built dashboard has a version of its own, which finds several in one file:
 * `scripts/text-files.ts`.
 */
export async function readTexts(namespace: string, language: string): Promise<TextGroup> {
  const load = files[`../../texts/${namespace}.${language}.ts`]
  if (!load) throw new Error(`No texts "${namespace}" in "${language}"`)
  return loadCode(load)
}
