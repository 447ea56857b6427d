import { useEffect, useEffectEvent, useState } from 'react'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { KnowledgeAssetDialog, type KnowledgeAssetValues, type KnowledgeSubmitState } from '../knowledge-asset-dialog'
import { isVersionConflict } from '../knowledge-errors'
import { type KnowledgeSource, type KnowledgeSourceKind, SOURCE_KINDS } from '../knowledge-source'
import { buildKnowledgeSourceInput, type KnowledgeDraft, targetOf } from '../knowledge-source-input'
import { KnowledgeErrorAlert } from '../knowledge-states'
import { useKnowledgeMutations } from '../use-knowledge-mutations'
import { useKnowledgeSource } from '../use-knowledge-sources'
import { listNoWorkspaceFiles, type WorkspaceLister } from '../workspace-files'
import { FilesTab } from './files-tab'
import { NoteTab } from './note-tab'
import { assetOfFile, type StoredFile } from './stored-file'
import { UploadTab } from './upload-tab'

interface KnowledgeComposerDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  teamId: string
  /** The source that gets a new version. Undefined for a new source. */
  source?: KnowledgeSource
  listFiles?: WorkspaceLister
}

/** The dialog for adding and updating sources. Callers give each opening a new `key`, which resets the dialog. */
export function KnowledgeComposerDialog(props: KnowledgeComposerDialogProps) {
  const { open, onOpenChange, teamId, source, listFiles = listNoWorkspaceFiles } = props
  const { t } = useTexts('knowledge')
  const [mode, setMode] = useState<KnowledgeSourceKind>(source?.source_kind ?? 'text')
  const note = useForm(undefined, { title: source?.title ?? '', content: '' })
  const [uploading, setUploading] = useState<string>()
  const [file, setFile] = useState<StoredFile>()
  const [submitState, setSubmitState] = useState<KnowledgeSubmitState>('idle')
  const [error, setError] = useState<unknown>()
  const fileDialog = useDialog()
  const { save, base } = useSaveSource(teamId, source)
  // Unedited fields follow the changes of other users.
  const followBase = useEffectEvent(() => {
    if (base !== source && !note.isSaving) note.startNextEntry({ title: base?.title ?? '', content: '' })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a conflict changes `base` during a save, so this must run again afterwards
  useEffect(() => followBase(), [base, note.isSaving])

  /** Resolves with whether the content already existed. Rejects after showing the error. */
  async function send(draft: KnowledgeDraft) {
    setError(undefined)
    return save({ ...draft, action: 'create', untitled: t('composer.untitled') }).catch((failure: unknown) => {
      setError(failure)
      throw failure
    })
  }

  async function sendFile({ title, ...values }: KnowledgeAssetValues) {
    setSubmitState('adding')
    try {
      const existed = await send({ mode: 'attachment', ...values, title, fileName: file?.fileName })
      setSubmitState(existed ? 'already' : 'processing')
      // The file's own dialog stays open to show the result. This one closes unless it contains a note.
      if (!note.values.content.trim()) onOpenChange(false)
    } catch (failure) {
      setSubmitState('error')
      throw failure
    }
  }

  /**
   * Called when the content of the active tab is saved or discarded. Closes the dialog, or switches to another tab with
   * an unsaved note or file.
   */
  function closeTab() {
    if (mode !== 'text' && note.getValues().content.trim()) return setMode('text')
    if (mode === 'attachment' || (uploading === undefined && !fileDialog.isOpen)) return onOpenChange(false)
    if (mode === 'text') note.reset({ title: '', content: '' })
    setMode('attachment')
  }

  function change(next: StoredFile | undefined) {
    setFile(next)
    setSubmitState('idle')
  }

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="h-[min(38rem,calc(100dvh-4rem))] max-w-2xl">
        <DialogHeader>
          <DialogTitle>
            {source ? t('composer.updateTitle', { source: source.title }) : t('composer.title')}
          </DialogTitle>
          <DialogDescription>{source ? t('composer.updateDescription') : t('composer.description')}</DialogDescription>
        </DialogHeader>
        {error !== undefined && (
          <KnowledgeErrorAlert
            title={t('composer.error')}
            error={error}
            retryLabel={t('actions.close')}
            onRetry={() => setError(undefined)}
          />
        )}
        {/* `contents` makes the panels' footers direct children of the dialog. */}
        <Tabs value={mode} onValueChange={setMode} className="contents">
          <TabsList>
            {SOURCE_KINDS.map((kind) => (
              <TabsTrigger
                key={kind}
                value={kind}
                disabled={source && (kind === 'workspace_file' || kind !== source.source_kind)}
              >
                {t(`composer.modes.${kind}`)}
              </TabsTrigger>
            ))}
          </TabsList>
          <TabsContent value="text" keepMounted className="contents">
            <NoteTab
              form={note}
              isUpdate={!!source}
              onSubmit={(values) => send({ mode: 'text', ...values })}
              onSaved={closeTab}
              onClose={closeTab}
            />
          </TabsContent>
          <TabsContent value="workspace_file" className="contents">
            <FilesTab teamId={teamId} listFiles={listFiles} onError={setError} onClose={closeTab} />
          </TabsContent>
          <TabsContent value="attachment" keepMounted className="contents">
            <UploadTab
              teamId={teamId}
              uploading={uploading}
              onUploading={setUploading}
              file={file}
              onFile={change}
              hasUnseenFile={fileDialog.isOpen && mode !== 'attachment'}
              onError={setError}
              onConfigure={() => fileDialog.open(true)}
              onClose={closeTab}
            />
          </TabsContent>
        </Tabs>
      </DialogContent>
      <KnowledgeAssetDialog
        {...fileDialog.dialog}
        // An upload may finish while the user writes a note in another tab. Its dialog then opens when they return.
        open={fileDialog.isOpen && mode === 'attachment'}
        asset={file ? assetOfFile(file, note.values.title, base) : null}
        submitState={submitState}
        errorMessage={error === undefined ? null : t('assetDialog.state.errorDescription')}
        onSubmit={sendFile}
      />
    </Dialog>
  )
}

/** Saves a new source, or a new version of the given one. `save` resolves with whether the content already existed. */
function useSaveSource(teamId: string, source: KnowledgeSource | undefined) {
  const { createSource, createSourceVersion } = useKnowledgeMutations(teamId)
  const latest = useKnowledgeSource(teamId, source?.id)
  const [base, setBase] = useState(source)

  async function save(draft: KnowledgeDraft): Promise<boolean> {
    const target = base && targetOf(base)
    const input = buildKnowledgeSourceInput({ ...draft, target })
    if (!target) return (await createSource.mutateAsync(input)).state === 'already'
    try {
      return (await createSourceVersion.mutateAsync({ sourceId: target.sourceId, input })).status === 'already_current'
    } catch (failure) {
      // A toast has reported the conflict. The input is kept, and the next attempt is based on the latest version.
      if (isVersionConflict(failure)) {
        const { data } = await latest.refetch()
        if (data) setBase(data)
      }
      throw failure
    }
  }
  return { save, base }
}
