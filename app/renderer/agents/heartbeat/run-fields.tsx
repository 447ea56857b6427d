import { Clock } from 'lucide-react'
import { type ComponentProps, useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Label } from '@/foundation/ui/label'
import { Switch } from '@/foundation/ui/switch'
import { atLeastShortest, type FieldsProps, type NumberFieldName, SHORTEST_INTERVAL } from './heartbeat-form-values'

interface RefusableFieldsProps extends FieldsProps {
  refused: NumberFieldName[]
}

/** Whether the agent runs by itself, and how often. */
export function IntervalFields({ values, onChange, refused }: RefusableFieldsProps) {
  const { t } = useTexts('agents')
  const id = useId()
  const isRefused = refused.includes('intervalMin')
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex items-center justify-between gap-x-6 gap-y-3 rounded-lg max-sm:flex-col max-sm:items-start border border-border bg-surface px-4 py-3">
        <SwitchLine
          label={t('heartbeat.config.enabled')}
          description={t('heartbeat.config.enabledDesc')}
          checked={values.enabled}
          onChange={(enabled) => onChange({ enabled })}
        />
        <div className="flex shrink-0 items-center gap-2 text-muted-foreground text-sm">
          <Clock aria-hidden className="size-4" />
          <NumberInput
            name="intervalMin"
            aria-label={t('heartbeat.config.interval')}
            className="w-20"
            min={SHORTEST_INTERVAL}
            value={values.intervalMin}
            onChange={(intervalMin) => onChange({ intervalMin })}
            // Not while typing, where 30 begins with a 3.
            onBlur={() => onChange({ intervalMin: atLeastShortest(values.intervalMin) })}
            aria-invalid={isRefused}
            aria-describedby={`${id}-note`}
          />
          {t('heartbeat.config.min')}
        </div>
      </div>
      {isRefused && (
        <p id={`${id}-note`} className="text-danger text-xs sm:text-right">
          {t('heartbeat.config.intervalTooShort')}
        </p>
      )}
    </div>
  )
}

/** Limits and savings that rarely change. */
export function AdvancedFields({ values, onChange, refused }: RefusableFieldsProps) {
  const { t } = useTexts('agents')
  const id = useId()
  const numberField = (name: 'ackMaxChars' | 'maxRetries', max?: number) => (
    <FormField
      id={`${id}-${name}`}
      label={t(`heartbeat.config.${name}`)}
      hint={t(`heartbeat.config.${name}Hint`)}
      error={refused.includes(name) ? t('heartbeat.config.tooSmall') : undefined}
    >
      <NumberInput
        id={`${id}-${name}`}
        name={name}
        min={0}
        max={max}
        value={values[name]}
        onChange={(value) => onChange({ [name]: value })}
        aria-invalid={refused.includes(name)}
        aria-describedby={`${id}-${name}-note`}
      />
    </FormField>
  )
  return (
    <Disclosure label={t('heartbeat.config.advanced')}>
      <div className="flex flex-col gap-4 rounded-lg border border-border bg-surface p-4">
        <div className="grid gap-4 sm:grid-cols-2">
          {numberField('ackMaxChars')}
          {numberField('maxRetries', 10)}
        </div>
        <SwitchLine
          label={t('heartbeat.config.isolatedSession')}
          description={t('heartbeat.config.isolatedSessionDesc')}
          checked={values.isolatedSession}
          onChange={(isolatedSession) => onChange({ isolatedSession })}
        />
        <SwitchLine
          label={t('heartbeat.config.lightContext')}
          description={t('heartbeat.config.lightContextDesc')}
          checked={values.lightContext}
          onChange={(lightContext) => onChange({ lightContext })}
        />
      </div>
    </Disclosure>
  )
}

interface SwitchLineProps {
  label: string
  description: string
  checked: boolean
  onChange: (checked: boolean) => void
}

function SwitchLine({ label, description, checked, onChange }: SwitchLineProps) {
  const id = useId()
  return (
    <div className="flex min-w-0 items-start gap-3">
      <Switch id={id} checked={checked} onCheckedChange={onChange} aria-describedby={`${id}-note`} />
      <div className="min-w-0">
        <Label htmlFor={id}>{label}</Label>
        <p id={`${id}-note`} className="text-muted-foreground text-sm">
          {description}
        </p>
      </div>
    </div>
  )
}

interface NumberInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'type'> {
  value: number
  /** Told NaN for an emptied field. */
  onChange: (value: number) => void
}

function NumberInput({ value, onChange, ...props }: NumberInputProps) {
  return (
    <Input
      type="number"
      inputMode="numeric"
      value={Number.isNaN(value) ? '' : value}
      onChange={({ target }) => onChange(target.valueAsNumber)}
      {...props}
    />
  )
}
