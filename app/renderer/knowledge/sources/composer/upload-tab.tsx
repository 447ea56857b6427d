import { useRef } from 'react'
import { FilePicker } from '@/foundation/files/file-picker'
import { TextField } from '@/foundation/form/fields'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { Disclosure } from '@/foundation/ui/disclosure'
import { Spinner } from '@/foundation/ui/spinner'
import { useKnowledgeMutations } from '../use-knowledge-mutations'
import type { StoredFile } from './stored-file'

interface UploadTabProps {
  teamId: string
  /** The name of the file that is being uploaded. */
  uploading: string | undefined
  onUploading: (name: string | undefined) => void
  file: StoredFile | undefined
  onFile: (file: StoredFile | undefined) => void
  /** The upload finished while another tab was open, so the user hasn't seen its dialog yet. */
  hasUnseenFile: boolean
  onError: (error: unknown) => void
  /** Opens the dialog for the file's title, note and delivery policy. */
  onConfigure: () => void
  onClose: () => void
}

export function UploadTab(props: UploadTabProps) {
  const { teamId, uploading, onUploading, file, onFile, hasUnseenFile, onError, onConfigure, onClose } = props
  const { t } = useTexts('knowledge')
  const { uploadMedia } = useKnowledgeMutations(teamId)
  const area = useRef<HTMLDivElement>(null)
  useUnsavedWarning(uploading !== undefined || hasUnseenFile)

  async function upload(localFile: File) {
    onUploading(localFile.name)
    onError(undefined)
    const shown = area.current
    try {
      const { uuid, filename, mime_type } = await uploadMedia(localFile, teamId)
      // If the dialog was closed during the upload, it must not open another one.
      if (!shown?.isConnected) return
      onFile({ mediaRefId: uuid, fileName: filename, mimeType: mime_type, localFile })
      onConfigure()
    } catch (failure) {
      onError(failure)
    } finally {
      onUploading(undefined)
    }
  }

  return (
    <>
      <div ref={area} className="flex flex-col gap-3">
        {uploading === undefined ? (
          <FilePicker label={t('composer.chooseFile')} hint={file?.fileName} onPick={upload} />
        ) : (
          <p
            role="status"
            className="flex items-center justify-center gap-2 rounded-lg border border-border border-dashed px-4 py-12 text-muted-foreground text-sm"
          >
            <Spinner />
            <span className="wrap-anywhere">{t('composer.uploading', { name: uploading })}</span>
          </p>
        )}
        <Disclosure label={t('composer.advanced')}>
          <TextField
            code
            label={t('composer.existingFileId')}
            placeholder={t('composer.existingFileIdPlaceholder')}
            value={file?.mediaRefId ?? ''}
            // The name and type of an uploaded file don't apply to another id.
            onChange={(mediaRefId) => onFile(mediaRefId ? { mediaRefId } : undefined)}
          />
        </Disclosure>
      </div>
      <DialogFooter>
        <Button type="button" variant="outline" onClick={onClose}>
          {t('common:cancel')}
        </Button>
        <Button type="button" disabled={!file?.mediaRefId.trim() || uploading !== undefined} onClick={onConfigure}>
          {t('composer.configureAttachment')}
        </Button>
      </DialogFooter>
    </>
  )
}
