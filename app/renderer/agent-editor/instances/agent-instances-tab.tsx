import { UserRound } from 'lucide-react'
import { useState } from 'react'
import { getOwn } from '@/foundation/data/is-equal'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { MasterDetail } from '@/foundation/ui/master-detail'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import { AgentInstanceList } from './agent-instance-list'
import { pluralize } from './agent-instance-row'
import { InstanceFileEditor, type NotesDraft } from './instance-file-editor'
import { useAgentInstances } from './use-agent-instances'

/** The users for whom the agent keeps files, and its notes about each of them. */
export function AgentInstancesTab({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const query = useAgentInstances(agentId)
  const { resolve } = useContactResolver((query.data ?? []).map(({ user_id }) => user_id))
  const [selected, setSelected] = useState('')
  /** The unsaved notes by user. They stay when another user is selected. */
  const [drafts, setDrafts] = useState<Record<string, NotesDraft>>({})
  useUnsavedWarning(Object.keys(drafts).length > 0)

  function changeDraft(userId: string, change: (draft: NotesDraft | undefined) => NotesDraft | undefined) {
    setDrafts((all) => {
      const { [userId]: _, ...others } = all
      const changed = change(getOwn(all, userId))
      return changed === undefined ? others : { ...others, [userId]: changed }
    })
  }

  return (
    <DataState
      query={query}
      skeleton={
        <p aria-hidden className="text-muted-foreground text-sm">
          {t('instances.loading')}
        </p>
      }
    >
      {(instances) => (
        <MasterDetail
          isOpen={selected !== ''}
          onBack={() => setSelected('')}
          list={
            <div className="flex flex-col gap-3">
              <UserSearch onOpen={setSelected} />
              {instances.length > 0 ? (
                <>
                  <p className="text-muted-foreground text-xs tabular-nums">
                    {pluralize(instances.length, 'instance')}
                  </p>
                  <AgentInstanceList
                    instances={instances}
                    resolve={resolve}
                    selected={selected}
                    edited={drafts}
                    onSelect={setSelected}
                  />
                </>
              ) : (
                <EmptyState icon={UserRound} title={t('instances.empty')} className="py-8" />
              )}
            </div>
          }
        >
          {selected ? (
            <InstanceFileEditor
              key={selected}
              agentId={agentId}
              userId={selected}
              draft={getOwn(drafts, selected)}
              onDraft={(change) => changeDraft(selected, change)}
            />
          ) : (
            <p className="rounded-lg border border-border border-dashed px-6 py-16 text-center text-muted-foreground text-sm">
              {t('instances.select')}
            </p>
          )}
        </MasterDetail>
      )}
    </DataState>
  )
}

/** Opens a user who was selected or confirmed with Enter. An id that is still being typed isn't opened. */
function UserSearch({ onOpen }: { onOpen: (userId: string) => void }) {
  const { t } = useTexts('agents')
  const [text, setText] = useState('')
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        if (text.trim()) onOpen(text.trim())
      }}
    >
      <UserPickerCombobox
        aria-label={t('instances.searchPlaceholder')}
        placeholder={t('instances.searchPlaceholder')}
        value={text}
        onChange={setText}
        onSelect={onOpen}
      />
    </form>
  )
}
