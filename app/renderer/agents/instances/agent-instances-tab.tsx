import { UserRound } from 'lucide-react'
import { useState } from 'react'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import { AgentInstanceList } from './agent-instance-list'
import { counted } from './agent-instance-row'
import { InstanceFileEditor } from './instance-file-editor'
import { USER_FILE, useAgentInstances } from './use-agent-instances'

/** The people whom the agent keeps files for, and its notes about each. */
export function AgentInstancesTab({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const { query, instances, saving, setFile } = useAgentInstances(agentId)
  const { resolve } = useContactResolver(instances.map(({ user_id }) => user_id))
  const [search, setSearch] = useState('')
  const [selected, setSelected] = useState('')

  function searchFor(value: string) {
    setSearch(value)
    const userId = value.trim()
    // Those who are listed are opened from the list.
    if (userId && !instances.some(({ user_id }) => user_id === userId)) setSelected(userId)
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
      {() => (
        <div className="grid items-start gap-4 md:grid-cols-[18rem_minmax(0,1fr)]">
          <div className="flex min-w-0 flex-col gap-3">
            <UserPickerCombobox
              aria-label={t('instances.searchPlaceholder')}
              placeholder={t('instances.searchPlaceholder')}
              value={search}
              onChange={searchFor}
            />
            {instances.length > 0 ? (
              <>
                <p className="text-muted-foreground text-xs tabular-nums">{counted(instances.length, 'instance')}</p>
                <AgentInstanceList instances={instances} resolve={resolve} selected={selected} onSelect={setSelected} />
              </>
            ) : (
              <div className="flex flex-col items-center gap-2 py-8 text-center text-muted-foreground text-sm">
                <UserRound aria-hidden className="size-6" />
                {t('instances.empty')}
              </div>
            )}
          </div>
          {selected ? (
            <InstanceFileEditor
              key={selected}
              agentId={agentId}
              userId={selected}
              saving={saving}
              onSave={(content) => setFile(selected, USER_FILE, content)}
            />
          ) : (
            <p className="rounded-lg border border-border border-dashed px-6 py-16 text-center text-muted-foreground text-sm">
              {t('instances.select')}
            </p>
          )}
        </div>
      )}
    </DataState>
  )
}
