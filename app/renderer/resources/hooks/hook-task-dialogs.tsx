import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { useDialog } from '@/foundation/ui/use-dialog'
import { HookFormDialog } from './form/hook-form-dialog'
import { HookTestDialog } from './test/hook-test-dialog'
import type { Hook } from './use-hooks'
import type { BuildHookValues } from './use-save-hook'

/** What the user is about to do in a dialog. */
export type HookTask = { kind: 'create'; hook?: undefined } | { kind: 'edit' | 'delete' | 'test'; hook: Hook }

export const useHookTask = useDialog<HookTask>

interface HookTaskDialogsProps {
  task: ReturnType<typeof useHookTask>
  /** The initial values of a new hook. */
  presets?: Partial<Hook>
  /** The function returned by `useSaveHook`. It rejects if nothing was saved. */
  onSave: (buildValues: BuildHookValues, edited?: Hook) => Promise<void>
  onDelete: (hookId: string) => Promise<unknown>
}

/** The dialogs for creating, editing, deleting and testing hooks, for all screens that list them. */
export function HookTaskDialogs({ task, presets, onSave, onDelete }: HookTaskDialogsProps) {
  const { t } = useTexts('hooks')
  const { kind, hook } = task.subject ?? {}
  const dialogFor = (...kinds: HookTask['kind'][]) => ({
    ...task.dialog,
    open: task.isOpen && kind !== undefined && kinds.includes(kind),
  })

  return (
    <>
      <HookFormDialog
        key={task.opening}
        {...dialogFor('create', 'edit')}
        initial={hook ?? presets}
        onSubmit={(buildValues) => onSave(buildValues, hook)}
      />
      <ConfirmDialog
        {...dialogFor('delete')}
        title={t('actions.delete')}
        description={t('deleteConfirm', { event: hook?.event })}
        confirmLabel={t('actions.delete')}
        variant="destructive"
        onConfirm={() => hook && onDelete(hook.id)}
      />
      <HookTestDialog {...dialogFor('test')} hook={hook} />
    </>
  )
}
