import { useState } from 'react'
import { UploadDialog, type UploadPhase } from '@/files/upload-dialog'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { randomUuid } from '@/foundation/format/random-uuid'
import { useRunningJobWarning } from '@/foundation/leaving/use-running-job-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { type SkillUploadResult, useUploadSkill } from '../use-skills'
import { archiveOf, checkSkillFile, type UploadFileEntry, type UploadSkillEntry } from './check-skill-file'
import { SkillArchiveRow } from './skill-archive-row'

interface SkillUploadDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Checks archives before the upload, then uploads each valid skill separately. */
export function SkillUploadDialog({ open, onOpenChange }: SkillUploadDialogProps) {
  const { t } = useTexts('skills')
  const send = useUploadSkill()
  const [files, setFiles] = useState<UploadFileEntry[]>([])
  const [phase, setPhase] = useState<UploadPhase>('choosing')
  useRunningJobWarning(phase === 'uploading')
  const skills = files.flatMap((entry) => entry.skills)
  const count = (...statuses: UploadSkillEntry['status'][]) =>
    skills.filter(({ status }) => statuses.includes(status)).length

  async function add(chosen: File[]) {
    const known = new Set(files.map(({ file }) => file.name))
    const added = chosen
      .filter(({ name }) => !known.has(name))
      .map((file): UploadFileEntry => {
        return { id: randomUuid(), file, skills: [{ id: randomUuid(), dir: '', status: 'validating' }] }
      })
    setFiles((current) => [...current, ...added])
    await Promise.all(
      added.map(async ({ id, file }) => {
        const found = await checkSkillFile(file)
        // A file that the user has removed since then stays removed.
        setFiles((current) => current.map((entry) => (entry.id === id ? { ...entry, skills: found } : entry)))
      }),
    )
  }

  async function upload() {
    const change = (id: string, changes: Partial<UploadSkillEntry>) =>
      setFiles((current) =>
        current.map((entry) => ({
          ...entry,
          skills: entry.skills.map((skill) => (skill.id === id ? { ...skill, ...changes } : skill)),
        })),
      )
    setPhase('uploading')
    for (const entry of files) {
      for (const skill of entry.skills.filter(({ status }) => status === 'valid')) {
        change(skill.id, { status: 'uploading' })
        try {
          const archive = await archiveOf(entry.file, skill, entry.skills)
          change(skill.id, outcomeOf(await send.mutateAsync(archive)))
        } catch (error) {
          change(skill.id, { status: 'error', serverMessage: getMutationErrorMessage(error) })
        }
      }
    }
    setPhase('done')
  }

  function close() {
    setFiles([])
    setPhase('choosing')
    onOpenChange(false)
  }

  return (
    <UploadDialog
      open={open}
      onClose={close}
      phase={phase}
      title={t('upload.title')}
      description={t('upload.description')}
      picker={{
        label: t('upload.dropOrClick'),
        overLabel: t('upload.dropHere'),
        hint: t('upload.limits'),
        accept: '.zip',
      }}
      onAdd={(chosen) => void add(chosen)}
      onUpload={() => void upload()}
      // Disabled until all files have been checked. Otherwise skills that turn out valid later would be left out.
      ready={count('validating') > 0 ? 0 : count('valid')}
      uploadLabel={t('upload.uploadCount', { count: count('valid') })}
      summary={
        files.length > 0 &&
        phase !== 'uploading' &&
        (phase === 'done'
          ? t('upload.successCount', {
              success: count('success', 'warning'),
              total: count('success', 'warning', 'error'),
            })
          : t('upload.validCount', { valid: count('valid'), total: skills.length }))
      }
    >
      {files.length > 0 && (
        <ul className="divide-y divide-border">
          {files.map((entry) => (
            <SkillArchiveRow
              key={entry.id}
              entry={entry}
              onRemove={
                phase === 'uploading'
                  ? undefined
                  : () => setFiles((current) => current.filter(({ id }) => id !== entry.id))
              }
            />
          ))}
        </ul>
      )}
    </UploadDialog>
  )
}

function outcomeOf(result: SkillUploadResult | undefined): Partial<UploadSkillEntry> {
  if (result?.status === 'unchanged') return { status: 'unchanged' }
  if (!result?.deps_warning) return { status: 'success' }
  const details = result.deps_errors?.length ? `: ${result.deps_errors.join('; ')}` : ''
  return { status: 'warning', serverMessage: result.deps_warning + details }
}
