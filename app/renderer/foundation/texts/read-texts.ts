import { importWithRetry } from '../connection/import-with-retry'
import type { TextsByNamespace } from './dictionary'

const startTexts = import.meta.glob<TextsByNamespace>('./start-texts.{en,vi}.ts', { import: 'default' })
const allTexts = import.meta.glob<TextsByNamespace>('./all-texts.{en,vi}.ts', { import: 'default' })

/**
 * Loads the texts of the sign-in screen, the layout and the overview, which keeps the first load small. If these need a
 * namespace that isn't listed in `start-texts`, all texts load at the start, and `npm run bench first-load` fails.
 */
export const readStartTexts = (language: string) => readTexts(startTexts[`./start-texts.${language}.ts`])

export const readAllTexts = (language: string) => readTexts(allTexts[`./all-texts.${language}.ts`])

async function readTexts(load?: () => Promise<TextsByNamespace>): Promise<TextsByNamespace> {
  if (!load) throw new Error('There are no texts in this language')
  const files = await importWithRetry(load)
  // "./orders.en.ts" holds the namespace "orders".
  return Object.fromEntries(Object.entries(files).map(([file, texts]) => [file.slice(2, -'.en.ts'.length), texts]))
}
