import { toast } from '@/foundation/session/toast-store'
import { type HookFormValues, hookBodyFromForm } from './hook-form-values'
import { type Hook, type HookBody, useCreateHook, useToggleHook, useUpdateHook } from './use-hooks'

/**
 * Sends what the hook form hands over: a new hook, the changes of a stored one, or the switch of a built-in one.
 * Rejects when nothing was saved; the user has been told why by then.
 */
export function useSaveHook({ invalidHeaders }: { invalidHeaders?: string } = {}) {
  const create = useCreateHook()
  const update = useUpdateHook()
  const toggle = useToggleHook()

  function bodyOf(values: HookFormValues): HookBody {
    try {
      return hookBodyFromForm(values)
    } catch (error) {
      console.error('Failed to parse headers JSON:', error)
      toast.error(invalidHeaders ?? (error as Error).message)
      throw error
    }
  }

  return async (values: HookFormValues, stored?: Hook): Promise<void> => {
    if (stored?.source === 'builtin') await toggle.run({ hookId: stored.id, enabled: values.enabled })
    else if (stored) await update.run({ hookId: stored.id, updates: bodyOf(values) })
    else await create.run(bodyOf(values))
  }
}
