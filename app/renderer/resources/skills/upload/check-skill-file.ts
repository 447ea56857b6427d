import { randomUuid } from '@/foundation/format/random-uuid'
import type { TextKey } from '@/foundation/texts/translator'
import type { ArchiveTask } from './archive-worker'
import type { validateSkillArchive } from './skill-archive'

export type UploadStatus =
  'validating' | 'valid' | 'invalid' | 'uploading' | 'success' | 'warning' | 'error' | 'unchanged'

/** One skill of a chosen file. */
export interface UploadSkillEntry {
  id: string
  /** Its top folder in the archive; empty where the archive is one skill. */
  dir: string
  status: UploadStatus
  name?: string
  slug?: string
  /** What the check found wrong. */
  problem?: TextKey<'skills'>
  /** What the server said. */
  answer?: string
}

/** One chosen file. */
export interface UploadFileEntry {
  id: string
  file: File
  skills: UploadSkillEntry[]
}

/** The skills of an archive, as far as they can be judged here. */
export async function checkSkillFile(file: File): Promise<UploadSkillEntry[]> {
  const found = await inWorker<Awaited<ReturnType<typeof validateSkillArchive>>>({ file }).catch(
    () => 'unreadable' as const,
  )
  // The server may know better than this page.
  if (found === 'unreadable') return [{ id: randomUuid(), dir: '', status: 'valid' }]
  if (typeof found === 'string') return [refused(`upload.${found}`)]
  if (found.length === 0) return [refused('upload.noSkillMd')]
  return found.map(({ valid, error, ...skill }) => ({
    ...skill,
    id: randomUuid(),
    status: valid ? 'valid' : 'invalid',
    problem: error && (`upload.${error}` as const),
  }))
}

/** What is sent for one skill: an archive with several is taken apart. */
export function archiveOf(file: File, skill: UploadSkillEntry, skills: UploadSkillEntry[]): Promise<File> | File {
  return skill.dir && skills.length > 1 ? inWorker<File>({ file, dir: skill.dir }) : file
}

function refused(problem: TextKey<'skills'>): UploadSkillEntry {
  return { id: randomUuid(), dir: '', status: 'invalid', problem }
}

/** Unpacking can take seconds, in which the page stays alive. */
function inWorker<Result>(task: ArchiveTask): Promise<Result> {
  const worker = new Worker(new URL('./archive-worker.ts', import.meta.url), { type: 'module' })
  const answer = new Promise<Result>((resolve, reject) => {
    worker.onmessage = ({ data }) => ('result' in data ? resolve(data.result) : reject(new Error(data.failure)))
    worker.onerror = () => reject(new Error('The archive could not be looked at'))
  })
  worker.postMessage(task)
  return answer.finally(() => worker.terminate())
}
