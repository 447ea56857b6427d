import { Field, SelectField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Switch } from '@/foundation/ui/switch'
import type { HookFieldsProps } from '../hook-form-values'

/** The hook's timeout, its priority among other hooks, and its switch. */
export function TimingFields({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  const enabled = form.field('enabled')
  return (
    <div className="grid grid-cols-2 gap-4 sm:grid-cols-4">
      <NumberField
        {...form.field('timeout_ms')}
        disabled={locked}
        min={100}
        label={t('form.timeout')}
        tip={t('form.timeoutTip')}
      />
      <SelectField
        {...form.field('on_timeout')}
        disabled={locked}
        choices={['block', 'allow']}
        label={t('form.onTimeout')}
        tip={t('form.onTimeoutTip')}
      />
      <NumberField
        {...form.field('priority')}
        disabled={locked}
        min={0}
        max={1000}
        label={t('form.priority')}
        tip={t('form.priorityTip')}
      />
      <Field label={t('form.enabled')}>
        {(control) => (
          <div className="flex h-control items-center">
            <Switch {...control} checked={enabled.value} onCheckedChange={enabled.onChange} />
          </div>
        )}
      </Field>
    </div>
  )
}
