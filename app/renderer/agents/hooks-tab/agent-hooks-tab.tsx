import { Plus, Webhook } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import type { HookFormValues } from '@/resources/hooks/hook-form-values'
import { HookRow } from '@/resources/hooks/hook-row'
import { HookTaskDialogs, type useHookTask } from '@/resources/hooks/hook-task-dialogs'
import { type Hook, useDeleteHook, useHooks, useToggleHook } from '@/resources/hooks/use-hooks'
import { useSaveHook } from '@/resources/hooks/use-save-hook'

/** What a hook created here starts with, beside the agent it belongs to. */
export const NEW_AGENT_HOOK_DEFAULTS = {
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
  /** What is being done with a hook. Held by the host, since the hooks card starts a new one from another tab. */
  task: ReturnType<typeof useHookTask>
}

/** The hooks that belong to one agent. */
export function AgentHooksTab({ agentId, task: { start, ...task } }: AgentHooksTabProps) {
  const { t } = useTexts('agents', 'hooks')
  const query = useHooks({ agentId, scope: 'agent' })
  const toggle = useToggleHook()
  const remove = useDeleteHook()
  const saveHook = useSaveHook({ invalidHeaders: t('hooks.invalidHeaders') })
  const create = () => start({ kind: 'create' })

  /** A new hook of an agent belongs to this one, whichever others were chosen. */
  function save(values: HookFormValues, stored?: Hook) {
    const isOurs = !stored && values.scope === 'agent'
    return saveHook(isOurs ? { ...values, agent_ids: [...new Set([...values.agent_ids, agentId])] } : values, stored)
  }

  async function removeHook(hookId: string) {
    await remove.mutateAsync(hookId)
    task.close()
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
            <ul className="flex flex-col gap-2">
              {hooks.map((hook) => (
                <li key={hook.id}>
                  <HookRow
                    hook={hook}
                    onClick={() => start({ kind: 'edit', hook })}
                    onToggle={(enabled) => toggle.mutate({ hookId: hook.id, enabled })}
                    onTest={() => start({ kind: 'test', hook })}
                    onEdit={() => start({ kind: 'edit', hook })}
                    onDelete={() => start({ kind: 'delete', hook })}
                  />
                </li>
              ))}
            </ul>
          </div>
        )}
      </DataState>
      <HookTaskDialogs
        {...task}
        presets={{ ...NEW_AGENT_HOOK_DEFAULTS, agent_ids: [agentId] }}
        onSave={save}
        deleting={remove.isPending}
        onDelete={removeHook}
      />
    </>
  )
}
