import { type UploadStatus as RowStatus, UploadRow } from '@/files/upload-dialog'
import { formatKilobytes } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import type { UploadFileEntry, UploadSkillEntry, UploadStatus } from './check-skill-file'

interface SkillArchiveRowProps {
  entry: UploadFileEntry
  onRemove: (() => void) | undefined
}

/** A selected file: a single row, or a heading above its skills. */
export function SkillArchiveRow({ entry: { file, skills }, onRemove }: SkillArchiveRowProps) {
  const { t } = useTexts('skills')
  const size = formatKilobytes(file.size)
  const [only, ...others] = skills
  if (only && others.length === 0) {
    return (
      <UploadSkillRow
        skill={only}
        label={only.name || file.name}
        subtitle={only.name && file.name}
        size={size}
        onRemove={only.status === 'success' ? undefined : onRemove}
      />
    )
  }
  return (
    <li>
      <ul>
        <UploadRow
          status="ready"
          name={
            <>
              <span className="font-medium">{file.name}</span>
              <SmallPrint>{t('upload.multiDetected', { count: skills.length })}</SmallPrint>
            </>
          }
          detail={size}
          onRemove={onRemove}
        />
      </ul>
      <ul className="pb-1 pl-6">
        {skills.map((skill) => (
          <UploadSkillRow
            key={skill.id}
            skill={skill}
            label={skill.name || skill.dir || skill.slug || '…'}
            subtitle={skill.dir}
          />
        ))}
      </ul>
    </li>
  )
}

interface UploadSkillRowProps {
  skill: UploadSkillEntry
  label: string
  subtitle: string | undefined
  size?: string
  onRemove?: () => void
}

const ROW_STATUSES: Record<UploadStatus, RowStatus> = {
  validating: 'waiting',
  valid: 'ready',
  invalid: 'error',
  uploading: 'uploading',
  success: 'success',
  warning: 'warning',
  error: 'error',
  unchanged: 'unchanged',
}

function UploadSkillRow({ skill, label, subtitle, size, onRemove }: UploadSkillRowProps) {
  const { t } = useTexts('skills')
  const { status, errorKey, serverMessage } = skill
  const isFailed = status === 'invalid' || status === 'error'
  const lines: Partial<Record<UploadStatus, string>> = {
    validating: t('upload.validating'),
    unchanged: t('upload.skillUnchanged'),
    success: '',
  }
  return (
    <UploadRow
      status={ROW_STATUSES[status]}
      name={
        <>
          {label}
          <SmallPrint>{lines[status] ?? (subtitle === label ? undefined : subtitle)}</SmallPrint>
        </>
      }
      detail={
        <span className="flex items-center gap-2">
          {status === 'valid' && <Badge>{t('upload.new')}</Badge>}
          {status === 'unchanged' && <Badge variant="secondary">{t('upload.unchanged')}</Badge>}
          {isFailed && <Badge variant="destructive">{t('upload.failedBadge')}</Badge>}
          {size}
        </span>
      }
      message={serverMessage ?? (errorKey ? t(errorKey) : isFailed ? t('upload.failed') : undefined)}
      onRemove={onRemove}
    />
  )
}

function SmallPrint({ children }: { children: string | undefined }) {
  return children ? <span className="block text-muted-foreground text-xs">{children}</span> : null
}
