// Builds the dashboard, unless the existing build was made from the same sources. Scripts that need the build import
// this file.
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const FOLDER = join(process.env.BUILD_DIR ?? 'build', 'dashboard')
const SETTINGS = ['package.json', 'package-lock.json', 'tsconfig.json', 'vite.config.ts']
// Inside the build, so that it is deleted with it.
const HASH_FILE = join(FOLDER, '.sources')

const sources = hashSources()
if (builtFrom() !== sources) {
  console.log('Building the dashboard …')
  const { build } = await import('vite')
  await build({ logLevel: 'error' })
  writeFileSync(HASH_FILE, sources)
}

function builtFrom() {
  try {
    return readFileSync(HASH_FILE, 'utf8')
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
