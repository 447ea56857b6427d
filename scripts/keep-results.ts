import { createHash } from 'node:crypto'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { join, relative } from 'node:path'
import type { Rolldown } from 'vite'

const FOLDER = 'node_modules/.cache/compiled'

/**
 * Lets a slow plugin transform each file once, not with every build: what it makes of a file is kept on disk, by the
 * file's text and `version`, which names everything else that the result depends on.
 */
export async function keepResults(slow: Promise<Rolldown.Plugin>, version: string): Promise<Rolldown.Plugin> {
  const plugin = await slow
  const { transform } = plugin
  if (typeof transform !== 'object') throw new Error(`"${plugin.name}" has no transform object to keep results of`)
  await mkdir(FOLDER, { recursive: true })

  const compile = transform.handler
  transform.handler = async function (code, id, ...rest) {
    const hash = createHash('sha256')
      .update(JSON.stringify([version, relative('.', id), code]))
      .digest('hex')
    const path = join(FOLDER, `${hash}.json`)
    const kept = await readFile(path, 'utf8').catch(() => undefined)
    if (kept) return JSON.parse(kept)
    const result = await compile.call(this, code, id, ...rest)
    // Renamed into place, so that a build beside this one never reads half a file.
    await writeFile(`${path}.${process.pid}`, JSON.stringify(result ?? null))
    await rename(`${path}.${process.pid}`, path)
    return result
  }
  return plugin
}
