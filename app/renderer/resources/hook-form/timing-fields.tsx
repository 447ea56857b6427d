import { useTexts } from '@/foundation/texts/use-texts'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Switch } from '@/foundation/ui/switch'
import { useHookField } from './use-hook-field'

/** How long the hook may take, when it runs among others, and whether it runs at all. */
export function TimingFields() {
  const { t } = useTexts('hooks')
  const onTimeout = useHookField('on_timeout')
  const enabled = useHookField('enabled')
  return (
    <div className="grid grid-cols-2 gap-4 sm:grid-cols-4">
      <NumberField name="timeout_ms" min={100} label={t('form.timeout')} tip={t('form.timeoutTip')} />
      <FormField {...onTimeout.field} label={t('form.onTimeout')} tip={t('form.onTimeoutTip')}>
        <Select value={onTimeout.value} onValueChange={onTimeout.set} disabled={onTimeout.control.disabled}>
          <SelectTrigger {...onTimeout.control}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="block">block</SelectItem>
            <SelectItem value="allow">allow</SelectItem>
          </SelectContent>
        </Select>
      </FormField>
      <NumberField name="priority" min={0} max={1000} label={t('form.priority')} tip={t('form.priorityTip')} />
      <FormField {...enabled.field} label={t('form.enabled')}>
        <div className="flex h-control items-center">
          <Switch {...enabled.control} disabled={false} checked={enabled.value} onCheckedChange={enabled.set} />
        </div>
      </FormField>
    </div>
  )
}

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
