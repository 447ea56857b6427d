import { repackSkillDir, validateSkillArchive } from './skill-archive'

export interface ArchiveTask {
  file: File
  /** Repacks this folder. Without it, the archive is validated. */
  dir?: string
}

addEventListener('message', ({ data: { file, dir } }: MessageEvent<ArchiveTask>) => {
  const task = dir === undefined ? validateSkillArchive(file) : repackSkillDir(file, dir)
  task.then(
    (result) => postMessage({ result }),
    (error) => postMessage({ error: String(error) }),
  )
})
