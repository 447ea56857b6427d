import { type HookFormValues, hookBodyFromForm } from './hook-form-values'
import { type Hook, type HookBody, useCreateHook, useToggleHook, useUpdateHook } from './use-hooks'

/** What a form holds: for an edit, over the hook as it is stored by then. */
export type HookValuesOver = (stored?: Hook) => HookFormValues

/**
 * Sends what the hook form hands over: a new hook, the changes of an `edited` one, or the switch of a built-in one.
 * Rejects when nothing was saved; the user has been told why by then.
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
