import { strToU8, type UnzipFileInfo, unzipSync, zipSync } from 'fflate'
import { type SkillManifestCheck, validateSkillManifest } from '../skill-manifest'

export const MAX_SKILL_ARCHIVE_BYTES = 20 * 1024 * 1024
const MAX_SKILLS_PER_ARCHIVE = 50
const MOST_FILES = 10_000
const MOST_UNPACKED_BYTES = 250 * 1024 * 1024

type ArchiveProblem =
  'onlyZip' | 'tooLarge' | 'tooManySkills' | 'tooManyFiles' | 'tooLargeUnpacked' | 'unsafePath' | 'unreadable'

/** What an archive holds, or why none of it can be taken. Takes a while for a large one: call it in the worker. */
export async function validateSkillArchive(file: File): Promise<SkillManifestCheck[] | ArchiveProblem> {
  if (!file.name.toLowerCase().endsWith('.zip')) return 'onlyZip'
  if (file.size > MAX_SKILL_ARCHIVE_BYTES) return 'tooLarge'
  const archive = new Uint8Array(await file.arrayBuffer())
  try {
    const dirs = skillDirsIn(listFiles(archive))
    if (dirs.length > MAX_SKILLS_PER_ARCHIVE) return 'tooManySkills'
    const paths = dirs.map((dir) => (dir ? `${dir}/SKILL.md` : 'SKILL.md'))
    const texts = unpack(archive, (path) => paths.includes(path))
    return dirs.map((dir, place) => validateSkillManifest(new TextDecoder().decode(texts[paths[place] ?? '']), dir))
  } catch (failure) {
    return failure instanceof RefusedArchive ? failure.problem : 'unreadable'
  }
}

/** One skill of several, as an archive of its own. */
export async function repackSkillDir(file: File, dir: string): Promise<File> {
  const top = `${dir}/`
  const isInside = (path: string) => path.startsWith(top) && !path.endsWith('/')
  const files = Object.entries(unpack(new Uint8Array(await file.arrayBuffer()), isInside))
  const inner = Object.fromEntries(files.map(([path, bytes]) => [path.slice(top.length), bytes]))
  // The same content makes the same bytes at any time, by which the server knows that nothing has changed.
  const bytes = zipSync(inner, { mtime: new Date(1980, 0, 1) })
  return new File([bytes], `${dir}.zip`, { type: 'application/zip' })
}

class RefusedArchive extends Error {
  constructor(readonly problem: ArchiveProblem) {
    super(problem)
  }
}

/** The paths of its files. Nothing is unpacked yet, and a hostile archive is left at the first sign. */
function listFiles(archive: Uint8Array): string[] {
  const paths: string[] = []
  let entries = 0
  let size = 0
  const look = ({ name, originalSize }: UnzipFileInfo) => {
    entries += 1
    size += originalSize
    if (entries > MOST_FILES) throw new RefusedArchive('tooManyFiles')
    if (size > MOST_UNPACKED_BYTES) throw new RefusedArchive('tooLargeUnpacked')
    if (leadsOut(name)) throw new RefusedArchive('unsafePath')
    if (!name.endsWith('/')) paths.push(readPath(name))
    return false
  }
  unzipSync(archive, { filter: look })
  return paths
}

function unpack(archive: Uint8Array, isWanted: (path: string) => boolean): Record<string, Uint8Array> {
  const files = unzipSync(archive, { filter: ({ name }) => isWanted(readPath(name)) })
  return Object.fromEntries(Object.entries(files).map(([name, bytes]) => [readPath(name), bytes]))
}

/** Many tools write UTF-8 without saying so, and each byte of a name then comes as a letter. */
function readPath(name: string): string {
  if (!/[\x80-\xff]/.test(name) || /[^\0-\xff]/.test(name)) return name
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(strToU8(name, true))
  } catch {
    return name
  }
}

/** Some tools write "\" between folders. */
function leadsOut(path: string): boolean {
  return /^([\\/]|[a-z]:)/i.test(path) || path.split(/[\\/]/).includes('..')
}

/** Where its skills are: the archive itself is one, which is told by "", or else each top folder with a manifest. */
function skillDirsIn(paths: string[]): string[] {
  if (paths.includes('SKILL.md')) return ['']
  const dirs = paths.flatMap((path) => /^([^/]+)\/SKILL\.md$/.exec(path)?.[1] ?? [])
  return [...new Set(dirs)].sort()
}
