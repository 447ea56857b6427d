import { FileText } from 'lucide-react'
import { useState } from 'react'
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

  async function save(text: string) {
    await onSave(text)
    // Typed on while it was being saved: that much is still unsaved.
    setEdited((current) => (current === text ? undefined : current))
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
      {(files) => {
        const stored = files.find(({ file_name }) => file_name === USER_FILE)?.content ?? ''
        const text = edited ?? stored
        return (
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
            <Button
              type="button"
              className="self-end"
              disabled={saving || text === stored}
              // A toast has told of a failure; the text stays.
              onClick={() => save(text).catch(() => {})}
            >
              {saving ? t('common:saving') : t('common:save')}
            </Button>
          </div>
        )
      }}
    </DataState>
  )
}
