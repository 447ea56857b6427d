import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { HookFormValues } from '../hook-form-values'
import { useHookField } from './use-hook-field'

interface NumberFieldProps {
  name: 'timeout_ms' | 'priority' | 'max_invocations_per_turn'
  label: string
  tip?: string
  min: number
  max?: number
  className?: string
}

export function NumberField({ name, label, tip, min, max, className }: NumberFieldProps) {
  const { value, set, field, control } = useHookField(name)
  return (
    <FormField {...field} label={label} tip={tip} className={className}>
      <Input
        {...control}
        type="number"
        inputMode="numeric"
        min={min}
        max={max}
        // An emptied field holds no number until something is typed.
        value={Number.isNaN(value) ? '' : value}
        onChange={({ target }) => set(target.valueAsNumber)}
      />
    </FormField>
  )
}

type ChoiceName = 'scope' | 'method' | 'on_timeout'

interface ChoiceFieldProps<Name extends ChoiceName> {
  name: Name
  label: string
  tip?: string
  /** Shown as they are written. */
  choices: readonly HookFormValues[Name][]
}

export function ChoiceField<Name extends ChoiceName>({ name, label, tip, choices }: ChoiceFieldProps<Name>) {
  const { value, set, field, control } = useHookField(name)
  return (
    <FormField {...field} label={label} tip={tip}>
      <Select value={value} onValueChange={set} disabled={control.disabled}>
        <SelectTrigger {...control}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {choices.map((choice) => (
            <SelectItem key={choice} value={choice}>
              {choice}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
