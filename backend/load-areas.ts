import { readdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Area } from './area'

/** Loads all areas that the files in `areas/` export. New areas don't need to be registered. */
export async function loadAreas(): Promise<Area<unknown>[]> {
  const folder = join(dirname(fileURLToPath(import.meta.url)), 'areas')
  const files = (await readdir(folder)).filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
  const modules = await Promise.all(files.map((file) => import(pathToFileURL(join(folder, file)).href)))
  return modules.flatMap((module) => Object.values(module).filter(isArea))
}

function isArea(value: unknown): value is Area<unknown> {
  return typeof value === 'object' && value !== null && 'name' in value && 'seed' in value
}
