import { createContext, use } from 'react'
import { useController, useFormContext, useFormState } from 'react-hook-form'
import type { HookFormValues } from '../hook-form-values'

/** Whether everything but the enabled switch is locked, as for built-in hooks. */
export const ReadOnly = createContext(false)

/** One value of the form, with what its control and its `FormField` need. */
export function useHookField<Name extends keyof HookFormValues>(name: Name) {
  const { control, trigger } = useFormContext<HookFormValues>()
  const { isSubmitted } = useFormState({ control })
  const { field, fieldState } = useController({ control, name })
  const disabled = use(ReadOnly)
  const id = `hook-${name}`
  const error = fieldState.error?.message

  return {
    value: field.value as HookFormValues[Name],
    set(value: HookFormValues[Name]) {
      field.onChange(value)
      // Rules reach across fields, so after a refused save every change checks them all.
      if (isSubmitted) void trigger()
    },
    /** For the `FormField`. */
    field: { id, error },
    /** For the control itself. */
    control: {
      id,
      disabled,
      'aria-invalid': error ? true : undefined,
      'aria-describedby': `${id}-note`,
    },
  }
}
