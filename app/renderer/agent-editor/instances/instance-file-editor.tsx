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

/** What was typed and isn't stored; the stored text may be loaded anew under it. */
export interface NotesDraft {
  text: string
  /** The stored text that it began with, and what was sent since. */
  over: readonly string[]
}

interface InstanceFileEditorProps {
  agentId: string
  userId: string
  draft: NotesDraft | undefined
  onDraft: (change: (draft: NotesDraft | undefined) => NotesDraft | undefined) => void
}

/** What the agent notes about one user, as plain text. Give it the user as its key. */
export function InstanceFileEditor({ agentId, userId, draft, onDraft }: InstanceFileEditorProps) {
  const { t } = useTexts('agents')
  const query = useFreshRecord(useInstanceFiles(agentId, userId))
  const saveFile = useSaveUserFile(agentId, userId)
  /** What the agent has noted since. */
  const replacement = useDialog<string>()
  const stored = notesIn(query.data)
  const text = draft?.text ?? stored
  // After a lost answer too: kept as a draft, it would be saved over what the agent notes from now on.
  const isStored = query.data !== undefined && draft?.text === stored
  const forget = useEffectEvent(() => onDraft((current) => (current?.text === stored ? undefined : current)))
  useEffect(() => {
    if (isStored) forget()
  }, [isStored])

  async function save(over: readonly string[]) {
    onDraft((current) => current && { ...current, over: [...current.over, text] })
    const others = await saveFile.run({ content: text, over })
    if (others !== undefined) {
      replacement.open(others)
      throw new Error('Somebody has to agree first')
    }
    // What was typed on meanwhile is still unsaved.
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
                target.value === stored ? undefined : { text: target.value, over: current?.over ?? [stored] },
              )
            }
          />
          <Button
            type="button"
            className="self-end"
            disabled={draft === undefined}
            waits={saveFile.isRunning}
            onClick={() => save(draft?.over ?? []).catch(() => {})}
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
            // The agent may have gone on noting under the question.
            onConfirm={() => save([replacement.subject ?? ''])}
          />
        </div>
      )}
    </DataState>
  )
}
