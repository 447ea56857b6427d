import { isEqual } from '@/foundation/data/is-equal'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { buildKnowledgeSourceInput } from '../knowledge-source-input'
import { KnowledgeErrorAlert } from '../knowledge-states'
import { useKnowledgeMutations } from '../use-knowledge-mutations'
import type { WorkspaceLister } from '../workspace-files'
import { useWorkspaceSelection } from './use-workspace-selection'
import { WorkspaceFilePicker } from './workspace-file-picker'

interface FilesTabProps {
  teamId: string
  listFiles: WorkspaceLister
  onError: (error: unknown) => void
  onClose: () => void
}

/** Adds workspace files. The server first compares them with the knowledge base, then the user confirms. */
export function FilesTab({ teamId, listFiles, onError, onClose }: FilesTabProps) {
  const { t } = useTexts('knowledge')
  const choice = useWorkspaceSelection(teamId, listFiles)
  const { previewWorkspace, confirmWorkspace } = useKnowledgeMutations(teamId)
  const isBusy = previewWorkspace.isFetching || confirmWorkspace.isPending
  const chosen = choice.files.map(({ path, name }) =>
    buildKnowledgeSourceInput({ mode: 'workspace_file', path, untitled: name }),
  )
  // Ignore the preview of a previous selection.
  const preview = isEqual(previewWorkspace.request?.for, chosen) ? previewWorkspace.data : undefined
  const changed = preview?.preview.filter(({ state }) => state === 'create' || state === 'update') ?? []

  async function compare() {
    onError(undefined)
    await previewWorkspace.fetch(chosen)
  }

  async function confirm() {
    onError(undefined)
    const paths = changed.map(({ path }) => path)
    const inputs = preview?.sources.filter(
      ({ source_kind: kind, workspace_file: path = '' }) => kind === 'workspace_file' && paths.includes(path),
    )
    if (inputs?.length) await confirmWorkspace.mutateAsync(inputs).then(onClose, onError)
  }

  return (
    <>
      {previewWorkspace.error && (
        <KnowledgeErrorAlert
          title={t('composer.error')}
          error={previewWorkspace.error}
          retryLabel={t('actions.close')}
          onRetry={previewWorkspace.reset}
        />
      )}
      <WorkspaceFilePicker teamId={teamId} choice={choice} disabled={isBusy} />
      <p className="text-muted-foreground text-sm">{t('workspace.hint')}</p>
      {preview && (
        <ul className="max-h-56 divide-y divide-border overflow-y-auto rounded-lg border border-border text-sm">
          {preview.preview.map(({ path, state }) => (
            <li ref={passFocusToNextRow} key={path} className="flex items-center justify-between gap-3 px-3 py-2">
              <span className="wrap-anywhere">{path}</span>
              <Badge variant={VARIANTS[state]}>{t(`workspace.state.${state}`)}</Badge>
            </li>
          ))}
        </ul>
      )}
      <DialogFooter>
        <Button type="button" variant="outline" onClick={onClose}>
          {t('common:cancel')}
        </Button>
        {preview ? (
          <Button type="button" disabled={changed.length === 0} onClick={confirm}>
            {t('workspace.confirm')}
          </Button>
        ) : (
          <Button type="button" disabled={choice.files.length === 0} onClick={compare}>
            {t('actions.preview')}
          </Button>
        )}
      </DialogFooter>
    </>
  )
}

const VARIANTS = { create: 'success', update: 'info', already_current: 'secondary', conflict: 'warning' } as const
