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
  /** The source that gets a new version; without one a new source is added. */
  source?: KnowledgeSource
  listFiles?: WorkspaceLister
}

/** The one place where sources are added and updated. Each opening starts afresh, by its key. */
export function KnowledgeComposerDialog(props: KnowledgeComposerDialogProps) {
  const { open, onOpenChange, teamId, source, listFiles = listNoWorkspaceFiles } = props
  const { t } = useTexts('knowledge')
  const [mode, setMode] = useState<KnowledgeSourceKind>(source?.source_kind ?? 'text')
  const note = useForm(undefined, { title: source?.title ?? '', content: '' })
  const [uploading, setUploading] = useState<string>()
  const [file, setFile] = useState<StoredFile>()
  const [submitState, setSubmitState] = useState<KnowledgeSubmitState>('idle')
  const [error, setError] = useState<unknown>()
  const fileWindow = useDialog()
  const { save, base } = useSaveSource(teamId, source)
  // What nobody typed here follows what somebody else has stored meanwhile.
  const followBase = useEffectEvent(() => {
    if (base !== source && !note.isSaving) note.rebase({ title: base?.title ?? '', content: '' })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the refusal that brings it comes during a save
  useEffect(() => followBase(), [base, note.isSaving])

  /** Whether it was there already. Rejects after showing why it couldn't be saved. */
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
      const wasThere = await send({ mode: 'attachment', ...values, title, fileName: file?.fileName })
      setSubmitState(wasThere ? 'already' : 'processing')
      // How the file goes on stays in sight. So does a note that was begun beside it.
      if (!note.values.content.trim()) onOpenChange(false)
    } catch (failure) {
      setSubmitState('error')
      throw failure
    }
  }

  /** Whether what stands in this tab is saved or given up, a note or a file of another one is still to be added. */
  function endTab() {
    if (mode !== 'text' && note.getValues().content.trim()) return setMode('text')
    if (mode === 'attachment' || (uploading === undefined && !fileWindow.isOpen)) return onOpenChange(false)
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
        {/* The panels' own footers belong to the window, as if the tabs weren't around them. */}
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
              onSaved={endTab}
              onClose={endTab}
            />
          </TabsContent>
          <TabsContent value="workspace_file" className="contents">
            <FilesTab teamId={teamId} listFiles={listFiles} onError={setError} onClose={endTab} />
          </TabsContent>
          <TabsContent value="attachment" keepMounted className="contents">
            <UploadTab
              teamId={teamId}
              uploading={uploading}
              onUploading={setUploading}
              file={file}
              onFile={change}
              waits={fileWindow.isOpen && mode !== 'attachment'}
              onError={setError}
              onConfigure={() => fileWindow.open(true)}
              onClose={endTab}
            />
          </TabsContent>
        </Tabs>
      </DialogContent>
      <KnowledgeAssetDialog
        {...fileWindow.dialog}
        // An upload may end while a note is written in another tab: its window waits for the way back.
        open={fileWindow.isOpen && mode === 'attachment'}
        asset={file ? assetOfFile(file, note.values.title, base) : null}
        submitState={submitState}
        errorMessage={error === undefined ? null : t('assetDialog.state.errorDescription')}
        onSubmit={sendFile}
      />
    </Dialog>
  )
}

/** Sends a new source, or a new version of the given one, and tells whether the same was there already. */
function useSaveSource(teamId: string, source: KnowledgeSource | undefined) {
  const { createSource, createSourceVersion } = useKnowledgeMutations(teamId)
  const latest = useKnowledgeSource(teamId, source?.id)
  const [base, setBase] = useState(source)

  async function save(draft: KnowledgeDraft): Promise<boolean> {
    const target = base && targetOf(base)
    const input = buildKnowledgeSourceInput({ ...draft, target })
    if (!target) return (await createSource.run(input)).state === 'already'
    try {
      return (await createSourceVersion.run({ sourceId: target.sourceId, input })).status === 'already_current'
    } catch (failure) {
      // The user was told that somebody else changed it. What they typed stays, and the next try is about the latest.
      if (isVersionConflict(failure)) {
        const { data } = await latest.refetch()
        if (data) setBase(data)
      }
      throw failure
    }
  }
  return { save, base }
}
