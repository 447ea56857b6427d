import { Plus, Webhook } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { HookRow } from '@/resources/hooks/hook-row'
import { HookTaskDialogs, type useHookTask } from '@/resources/hooks/hook-task-dialogs'
import { type Hook, useDeleteHook, useHooks } from '@/resources/hooks/use-hooks'
import { type BuildHookValues, useSaveHook } from '@/resources/hooks/use-save-hook'

/** The defaults for a new hook, in addition to the agent. */
const NEW_AGENT_HOOK_DEFAULTS = {
  scope: 'agent',
  event: 'pre_tool_use',
  handler_type: 'script',
  timeout_ms: 5000,
  on_timeout: 'block',
  priority: 100,
  enabled: true,
} satisfies Partial<Hook>

interface AgentHooksTabProps {
  agentId: string
  /**
   * The dialog that is open for a hook. Its state is kept by the parent, because the hooks card on another tab opens
   * it, too.
   */
  task: ReturnType<typeof useHookTask>
}

/** The hooks that belong to one agent. */
export function AgentHooksTab({ agentId, task }: AgentHooksTabProps) {
  const { t } = useTexts('agents')
  const query = useHooks({ agentId, scope: 'agent' })
  const remove = useDeleteHook()
  const saveHook = useSaveHook({ invalidHeaders: t('hooks.invalidHeaders') })
  const create = () => task.open({ kind: 'create' })

  /** A new hook with the scope `agent` always belongs to this agent, even if the user has selected others. */
  function save(buildValues: BuildHookValues, edited?: Hook) {
    if (edited) return saveHook(buildValues, edited)
    const values = buildValues()
    const agent_ids = values.scope === 'agent' ? [...new Set([...values.agent_ids, agentId])] : values.agent_ids
    return saveHook(() => ({ ...values, agent_ids }))
  }

  return (
    <>
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={(hooks) => hooks.length === 0}
        empty={
          <EmptyState
            icon={Webhook}
            title={t('hooks.emptyTitle')}
            description={t('hooks.emptyDescription')}
            action={
              <Button type="button" onClick={create}>
                <Plus />
                {t('hooks.createFirst')}
              </Button>
            }
          />
        }
      >
        {(hooks) => (
          <div className="flex flex-col gap-3">
            <div className="flex justify-end gap-2">
              <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} />
              <Button type="button" onClick={create}>
                <Plus />
                {t('hooks.create')}
              </Button>
            </div>
            <RowList>
              {hooks.map((hook) => (
                <HookRow key={hook.id} hook={hook} onStart={task.open} />
              ))}
            </RowList>
          </div>
        )}
      </DataState>
      <HookTaskDialogs
        task={task}
        presets={{ ...NEW_AGENT_HOOK_DEFAULTS, agent_ids: [agentId] }}
        onSave={save}
        onDelete={remove.mutateAsync}
      />
    </>
  )
}
