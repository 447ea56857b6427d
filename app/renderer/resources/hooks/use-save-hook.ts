import { type HookFormValues, hookBodyFromForm } from './hook-form-values'
import { type Hook, type HookBody, useCreateHook, useToggleHook, useUpdateHook } from './use-hooks'

/** Returns the form values. For an edited hook, they are merged with its latest stored version. */
export type HookValuesOver = (stored?: Hook) => HookFormValues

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

  return async (valuesOver: HookValuesOver, edited?: Hook): Promise<void> => {
    if (!edited) await create.run(hookBodyFromForm(valuesOver()))
    else if (edited.source === 'builtin') await toggle.run({ hookId: edited.id, enabled: valuesOver().enabled })
    else await update.run({ hookId: edited.id, updatesOver: (stored) => bodyOf(valuesOver(stored), stored) })
  }
}
