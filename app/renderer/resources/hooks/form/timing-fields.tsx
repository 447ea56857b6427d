import { useTexts } from '@/foundation/texts/use-texts'
import { FormField } from '@/foundation/ui/form-field'
import { Switch } from '@/foundation/ui/switch'
import { ChoiceField, NumberField } from './plain-fields'
import { useHookField } from './use-hook-field'

/** How long the hook may take, when it runs among others, and whether it runs at all. */
export function TimingFields() {
  const { t } = useTexts('hooks')
  const enabled = useHookField('enabled')
  return (
    <div className="grid grid-cols-2 gap-4 sm:grid-cols-4">
      <NumberField name="timeout_ms" min={100} label={t('form.timeout')} tip={t('form.timeoutTip')} />
      <ChoiceField
        name="on_timeout"
        choices={['block', 'allow']}
        label={t('form.onTimeout')}
        tip={t('form.onTimeoutTip')}
      />
      <NumberField name="priority" min={0} max={1000} label={t('form.priority')} tip={t('form.priorityTip')} />
      <FormField {...enabled.field} label={t('form.enabled')}>
        <div className="flex h-control items-center">
          <Switch {...enabled.control} disabled={false} checked={enabled.value} onCheckedChange={enabled.set} />
        </div>
      </FormField>
    </div>
  )
}
