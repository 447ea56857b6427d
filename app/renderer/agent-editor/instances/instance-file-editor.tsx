import { FileText } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Textarea } from '@/foundation/ui/textarea'
import { USER_FILE, useInstanceFiles, useSaveUserFile } from './use-agent-instances'

interface InstanceFileEditorProps {
  agentId: string
  userId: string
  /** What was typed and isn't stored; the stored text may be loaded anew under it. */
  draft: string | undefined
  onDraft: (change: (draft: string | undefined) => string | undefined) => void
}

/** What the agent notes about one user, as plain text. Give it the user as its key. */
export function InstanceFileEditor({ agentId, userId, draft, onDraft }: InstanceFileEditorProps) {
  const { t } = useTexts('agents', 'common')
  const query = useFreshRecord(useInstanceFiles(agentId, userId))
  const saveFile = useSaveUserFile(agentId, userId)
  const stored = query.data?.find(({ file_name }) => file_name === USER_FILE)?.content ?? ''
  const text = draft ?? stored
  // After a lost answer too: kept as a draft, it would be saved over what the agent notes from now on.
  const isStored = query.data !== undefined && draft === stored
  const forget = useEffectEvent(() => onDraft((current) => (current === stored ? undefined : current)))
  useEffect(() => {
    if (isStored) forget()
  }, [isStored])

  function save() {
    saveFile.run(text).then(
      // What was typed on meanwhile is still unsaved.
      () => onDraft((current) => (current === text ? undefined : current)),
      () => {},
    )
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
            onChange={({ target }) => onDraft(() => (target.value === stored ? undefined : target.value))}
          />
          <Button
            type="button"
            className="self-end"
            disabled={draft === undefined}
            waits={saveFile.isRunning}
            onClick={save}
          >
            {t('common:save')}
          </Button>
        </div>
      )}
    </DataState>
  )
}
