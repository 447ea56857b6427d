import { type ReactNode, useId } from 'react'
import { Checkbox } from '@/foundation/ui/checkbox'
import type { FieldBinding } from './use-form'

interface CheckboxFieldProps extends Pick<FieldBinding<boolean>, 'value' | 'onChange'> {
  label: ReactNode
  hint?: ReactNode
  disabled?: boolean
}

/** A checkbox with its label, for one of several options in a list. Use `SwitchField` for a single setting. */
export function CheckboxField({ value, onChange, label, hint, disabled }: CheckboxFieldProps) {
  const id = useId()
  return (
    <div className="flex items-start gap-2.5 text-sm">
      <Checkbox id={id} className="mt-0.5" disabled={disabled} checked={value} onCheckedChange={onChange} />
      <div className="min-w-0">
        <label htmlFor={id}>{label}</label>
        {hint && <p className="text-muted-foreground text-xs">{hint}</p>}
      </div>
    </div>
  )
}
