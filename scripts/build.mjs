// Builds the dashboard, unless the one that stands was made from the same sources. Whoever needs it imports this.
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const FOLDER = join(process.env.BUILD_DIR ?? 'build', 'dashboard')
const SETTINGS = ['package.json', 'package-lock.json', 'tsconfig.json', 'vite.config.ts']
// Lies within the build, so that it goes with it.
const MARK = join(FOLDER, '.sources')

const sources = hashSources()
if (builtFrom() !== sources) {
  console.log('Building the dashboard …')
  const { build } = await import('vite')
  await build({ logLevel: 'error' })
  writeFileSync(MARK, sources)
}

function builtFrom() {
  try {
    return readFileSync(MARK, 'utf8')
  } catch {
    return undefined
  }
}

function hashSources() {
  const files = ['app', 'scripts']
    .flatMap((folder) => readdirSync(folder, { recursive: true, withFileTypes: true }))
    .filter((entry) => entry.isFile() && !/\.test\.tsx?$/.test(entry.name))
    .map((entry) => join(entry.parentPath ?? entry.path, entry.name))
  const hash = createHash('sha256')
  for (const file of [...files.sort(), ...SETTINGS]) hash.update(file).update(readFileSync(file))
  return hash.digest('hex')
}
