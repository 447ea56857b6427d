import { FileText } from 'lucide-react'
import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { Textarea } from '@/foundation/ui/textarea'
import { USER_FILE, useInstanceFiles } from './use-agent-instances'

interface InstanceFileEditorProps {
  agentId: string
  userId: string
  saving: boolean
  onSave: (content: string) => Promise<void>
}

/** What the agent notes about one user, as plain text. Give it the user as its key. */
export function InstanceFileEditor({ agentId, userId, saving, onSave }: InstanceFileEditorProps) {
  const { t } = useTexts('agents', 'common')
  const query = useInstanceFiles(agentId, userId)
  /** What was typed and isn't stored; the stored text may be loaded anew under it. */
  const [edited, setEdited] = useState<string>()
  const stored = query.data?.find(({ file_name }) => file_name === USER_FILE)?.content ?? ''
  const text = edited ?? stored
  useUnsavedWarning(text !== stored)

  function save() {
    onSave(text).then(
      // What was typed on meanwhile is still unsaved.
      () => setEdited((current) => (current === text ? undefined : current)),
      // A toast has told of a failure; the text stays.
      () => {},
    )
  }

  return (
    <DataState
      query={query}
      skeleton={
        <p aria-hidden className="text-muted-foreground text-sm">
          {t('common:loading')}
        </p>
      }
    >
      {() => (
        <div className="flex flex-col gap-3">
          <h3 className="flex min-w-0 flex-wrap items-center gap-x-2 text-sm">
            <FileText aria-hidden className="size-4 text-muted-foreground" />
            <span className="font-medium">{USER_FILE}</span>
            <span className="wrap-anywhere text-muted-foreground">— {userId}</span>
          </h3>
          <Textarea
            aria-label={`${USER_FILE} — ${userId}`}
            className="min-h-75 resize-y font-mono [field-sizing:content] max-h-[70dvh]"
            placeholder={t('instances.emptyFile')}
            value={text}
            onChange={({ target }) => setEdited(target.value)}
          />
          <Button type="button" className="self-end" disabled={saving || text === stored} onClick={save}>
            {saving ? t('common:saving') : t('common:save')}
          </Button>
        </div>
      )}
    </DataState>
  )
}
