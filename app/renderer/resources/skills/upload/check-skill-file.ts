import { randomUuid } from '@/foundation/format/random-uuid'
import type { TextKey } from '@/foundation/texts/translator'
import type { ArchiveTask } from './archive-worker'
import type { validateSkillArchive } from './skill-archive'

export type UploadStatus =
  'validating' | 'valid' | 'invalid' | 'uploading' | 'success' | 'warning' | 'error' | 'unchanged'

/** A skill in a selected file. */
export interface UploadSkillEntry {
  id: string
  /** Its top-level folder in the archive. Empty if the whole archive is the skill. */
  dir: string
  status: UploadStatus
  name?: string
  slug?: string
  /** The error that the check has found. */
  errorKey?: TextKey<'skills'>
  /** The server's message. */
  serverMessage?: string
}

/** A selected file. */
export interface UploadFileEntry {
  id: string
  file: File
  skills: UploadSkillEntry[]
}

/** The skills in an archive, checked as far as possible in the browser. */
export async function checkSkillFile(file: File): Promise<UploadSkillEntry[]> {
  const found = await runInWorker<Awaited<ReturnType<typeof validateSkillArchive>>>({ file }).catch(
    () => 'unreadable' as const,
  )
  // The server may be able to read it.
  if (found === 'unreadable') return [{ id: randomUuid(), dir: '', status: 'valid' }]
  if (typeof found === 'string') return [invalidSkill(`upload.${found}`)]
  if (found.length === 0) return [invalidSkill('upload.noSkillMd')]
  return found.map(({ valid, error, ...skill }) => ({
    ...skill,
    id: randomUuid(),
    status: valid ? 'valid' : 'invalid',
    errorKey: error && (`upload.${error}` as const),
  }))
}

/** The file to upload for one skill. If the archive contains several, the skill gets its own archive. */
export function archiveOf(file: File, skill: UploadSkillEntry, skills: UploadSkillEntry[]): Promise<File> | File {
  return skill.dir && skills.length > 1 ? runInWorker<File>({ file, dir: skill.dir }) : file
}

function invalidSkill(errorKey: TextKey<'skills'>): UploadSkillEntry {
  return { id: randomUuid(), dir: '', status: 'invalid', errorKey }
}

/** Unpacking can take seconds and would block the page. */
function runInWorker<Result>(task: ArchiveTask): Promise<Result> {
  const worker = new Worker(new URL('./archive-worker.ts', import.meta.url), { type: 'module' })
  const response = new Promise<Result>((resolve, reject) => {
    worker.onmessage = ({ data }) => ('result' in data ? resolve(data.result) : reject(new Error(data.error)))
    worker.onerror = () => reject(new Error('The archive could not be read'))
  })
  worker.postMessage(task)
  return response.finally(() => worker.terminate())
}
