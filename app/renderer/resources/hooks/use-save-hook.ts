import { type HookFormValues, hookBodyFromForm } from './hook-form-values'
import { type Hook, type HookBody, useCreateHook, useToggleHook, useUpdateHook } from './use-hooks'

/** Returns the form values. For an edited hook, they are merged with its latest stored version. */
export type BuildHookValues = (stored?: Hook) => HookFormValues

/**
 * Returns a function that saves the values of the hook form: it creates a hook, updates the `edited` one, or only
 * switches it if it is built in. It rejects if nothing was saved, after an error toast.
 */
export function useSaveHook({ invalidHeaders }: { invalidHeaders?: string } = {}) {
  const create = useCreateHook()
  const update = useUpdateHook()
  const toggle = useToggleHook()

  function bodyOf(values: HookFormValues, stored: Hook): HookBody {
    try {
      return hookBodyFromForm(values, stored)
    } catch (error) {
      throw invalidHeaders ? new Error(invalidHeaders) : error
    }
  }

  return async (buildValues: BuildHookValues, edited?: Hook): Promise<void> => {
    if (!edited) await create.mutateAsync(hookBodyFromForm(buildValues()))
    else if (edited.source === 'builtin')
      await toggle.mutateAsync({ hookId: edited.id, enabled: buildValues().enabled })
    else await update.mutateAsync({ hookId: edited.id, buildUpdates: (stored) => bodyOf(buildValues(stored), stored) })
  }
}
