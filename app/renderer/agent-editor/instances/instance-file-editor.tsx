import { FileText } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Textarea } from '@/foundation/ui/textarea'
import { useDialog } from '@/foundation/ui/use-dialog'
import { notesIn, USER_FILE, useInstanceFiles, useSaveUserFile } from './use-agent-instances'

/** Unsaved notes. The stored text may be refetched in the meantime. */
export interface NotesDraft {
  text: string
  /** The texts that a save may replace: the stored text at the start, and everything sent since then. */
  replaceable: readonly string[]
}

interface InstanceFileEditorProps {
  agentId: string
  userId: string
  draft: NotesDraft | undefined
  onDraft: (change: (draft: NotesDraft | undefined) => NotesDraft | undefined) => void
}

/** Edits the agent's notes about one user as plain text. Use the user as its `key`. */
export function InstanceFileEditor({ agentId, userId, draft, onDraft }: InstanceFileEditorProps) {
  const { t } = useTexts('agents')
  const query = useFreshRecord(useInstanceFiles(agentId, userId))
  const saveFile = useSaveUserFile(agentId, userId)
  /** Notes that the agent has written during the edit. The user has to confirm before they are replaced. */
  const replacement = useDialog<string>()
  const stored = notesIn(query.data)
  const text = draft?.text ?? stored
  // Also true after a save whose response was lost. If the draft stayed, it could later overwrite new notes of the
  // agent.
  const isStored = query.data !== undefined && draft?.text === stored
  const discardDraft = useEffectEvent(() => onDraft((current) => (current?.text === stored ? undefined : current)))
  useEffect(() => {
    if (isStored) discardDraft()
  }, [isStored])

  async function save(replaceable: readonly string[]) {
    onDraft((current) => current && { ...current, replaceable: [...current.replaceable, text] })
    const newerNotes = await saveFile.mutateAsync({ content: text, replaceable })
    if (newerNotes !== undefined) {
      replacement.open(newerNotes)
      throw new Error('The user has to confirm that the notes are replaced')
    }
    // Text that was typed while saving is still unsaved.
    onDraft((current) => (current?.text === text ? undefined : current))
  }

  return (
    <DataState query={query} skeleton={<Skeleton className="h-75" />}>
      {() => (
        <div className="flex flex-col gap-3">
          <h3 className="flex min-w-0 flex-wrap items-center gap-x-2 text-sm">
            <FileText aria-hidden className="size-4 text-muted-foreground" />
            <span className="font-medium">{USER_FILE}</span>
            <span className="wrap-anywhere text-muted-foreground">— {userId}</span>
          </h3>
          <Textarea
            aria-label={`${USER_FILE} — ${userId}`}
            grows
            className="max-h-[70dvh] min-h-75 font-mono"
            placeholder={t('instances.emptyFile')}
            value={text}
            onChange={({ target }) =>
              onDraft((current) =>
                target.value === stored
                  ? undefined
                  : { text: target.value, replaceable: current?.replaceable ?? [stored] },
              )
            }
          />
          <Button
            type="button"
            className="self-end"
            disabled={draft === undefined}
            loading={saveFile.isPending}
            onClick={() => save(draft?.replaceable ?? []).catch(() => {})}
          >
            {t('common:save')}
          </Button>
          <ConfirmDialog
            {...replacement.dialog}
            title={t('instances.replaceTitle')}
            description={
              <>
                {t('instances.replaceDescription')}
                <span className="mt-3 block whitespace-pre-wrap font-mono text-foreground">
                  {replacement.subject || t('instances.emptyFile')}
                </span>
              </>
            }
            confirmLabel={t('instances.replace')}
            variant="destructive"
            // The agent may have changed its notes again while the dialog was open.
            onConfirm={() => save([replacement.subject ?? ''])}
          />
        </div>
      )}
    </DataState>
  )
}
