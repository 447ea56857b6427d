import { strToU8, type UnzipFileInfo, unzipSync, zipSync } from 'fflate'
import { type SkillManifestCheck, validateSkillManifest } from '../skill-manifest'

export const MAX_SKILL_ARCHIVE_BYTES = 20 * 1024 * 1024
const MAX_SKILLS_PER_ARCHIVE = 50
const MAX_FILES = 10_000
const MAX_UNPACKED_BYTES = 250 * 1024 * 1024

type ArchiveError =
  'onlyZip' | 'tooLarge' | 'tooManySkills' | 'tooManyFiles' | 'tooLargeUnpacked' | 'unsafePath' | 'unreadable'

/**
 * The skills in an archive, or the reason why it can't be accepted. Large archives take a while, so call this in the
 * worker.
 */
export async function validateSkillArchive(file: File): Promise<SkillManifestCheck[] | ArchiveError> {
  if (!file.name.toLowerCase().endsWith('.zip')) return 'onlyZip'
  if (file.size > MAX_SKILL_ARCHIVE_BYTES) return 'tooLarge'
  const archive = new Uint8Array(await file.arrayBuffer())
  try {
    const dirs = skillDirsIn(listFiles(archive))
    if (dirs.length > MAX_SKILLS_PER_ARCHIVE) return 'tooManySkills'
    const paths = dirs.map((dir) => (dir ? `${dir}/SKILL.md` : 'SKILL.md'))
    const texts = unpack(archive, (path) => paths.includes(path))
    return dirs.map((dir, index) => validateSkillManifest(new TextDecoder().decode(texts[paths[index] ?? '']), dir))
  } catch (error) {
    return error instanceof RejectedArchive ? error.reason : 'unreadable'
  }
}

/** Packs one of several skills into its own archive. */
export async function repackSkillDir(file: File, dir: string): Promise<File> {
  const top = `${dir}/`
  const isInside = (path: string) => path.startsWith(top) && !path.endsWith('/')
  const files = Object.entries(unpack(new Uint8Array(await file.arrayBuffer()), isInside))
  const inner = Object.fromEntries(files.map(([path, bytes]) => [path.slice(top.length), bytes]))
  // The fixed date makes the bytes depend on the content alone. The server compares them to detect unchanged skills.
  const bytes = zipSync(inner, { mtime: new Date(1980, 0, 1) })
  return new File([bytes], `${dir}.zip`, { type: 'application/zip' })
}

class RejectedArchive extends Error {
  constructor(readonly reason: ArchiveError) {
    super(reason)
  }
}

/** The paths of the files. Nothing is unpacked, and a malicious archive is rejected at the first sign. */
function listFiles(archive: Uint8Array): string[] {
  const paths: string[] = []
  let entries = 0
  let size = 0
  const checkEntry = ({ name, originalSize }: UnzipFileInfo) => {
    entries += 1
    size += originalSize
    if (entries > MAX_FILES) throw new RejectedArchive('tooManyFiles')
    if (size > MAX_UNPACKED_BYTES) throw new RejectedArchive('tooLargeUnpacked')
    if (leavesArchive(name)) throw new RejectedArchive('unsafePath')
    if (!name.endsWith('/')) paths.push(readPath(name))
    return false
  }
  unzipSync(archive, { filter: checkEntry })
  return paths
}

function unpack(archive: Uint8Array, isWanted: (path: string) => boolean): Record<string, Uint8Array> {
  const files = unzipSync(archive, { filter: ({ name }) => isWanted(readPath(name)) })
  return Object.fromEntries(Object.entries(files).map(([name, bytes]) => [readPath(name), bytes]))
}

/** Many tools write UTF-8 names without the UTF-8 flag. Each byte is then read as one character. */
function readPath(name: string): string {
  if (!/[\x80-\xff]/.test(name) || /[^\0-\xff]/.test(name)) return name
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(strToU8(name, true))
  } catch {
    return name
  }
}

/** Whether a path leads out of the archive. Some tools write "\" between folders. */
function leavesArchive(path: string): boolean {
  return /^([\\/]|[a-z]:)/i.test(path) || path.split(/[\\/]/).includes('..')
}

/**
 * The folders with skills: an empty one if the archive itself is a skill, otherwise each top-level folder with a
 * manifest.
 */
function skillDirsIn(paths: string[]): string[] {
  if (paths.includes('SKILL.md')) return ['']
  const dirs = paths.flatMap((path) => /^([^/]+)\/SKILL\.md$/.exec(path)?.[1] ?? [])
  return [...new Set(dirs)].sort()
}
