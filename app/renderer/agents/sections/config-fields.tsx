import { type ReactNode, useId } from 'react'
import { cn } from '@/foundation/ui/cn'
import { FormField } from '@/foundation/ui/form-field'
import { InfoLabel } from '@/foundation/ui/info-label'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Switch } from '@/foundation/ui/switch'

interface Field<Value> {
  label: string
  tip: string
  value: Value | undefined
  /** Told nothing when the field was emptied, which takes it out of the record: the default holds again. */
  onChange: (value: Value | undefined) => void
}

/**
 * Binds fields to a record: `const field = fieldsOf(value, onChange)`, then `<NumberField {...field('cpus')} … />`.
 * Every change hands over the whole record with that one field replaced.
 */
export function fieldsOf<Fields extends object>(record: Fields, onChange: (record: Fields) => void) {
  return <Name extends keyof Fields>(name: Name) => ({
    value: record[name],
    onChange: (value: Fields[Name] | undefined) => onChange({ ...record, [name]: value }),
  })
}

/** A label with its explanation above a control, which gets the id. */
export function LabelledField({
  label,
  tip,
  children,
}: {
  label: string
  tip: string
  children: (id: string) => ReactNode
}) {
  const id = useId()
  return (
    <FormField id={id} label={label} tip={tip}>
      {children(id)}
    </FormField>
  )
}

interface NumberFieldProps extends Field<number> {
  /** What holds while the field is empty. */
  placeholder: number | string
  step?: number
  min?: number
  max?: number
}

/** An optional number. Bounds only guide the stepper: what is typed stays as typed. */
export function NumberField({ label, tip, value, onChange, placeholder, ...bounds }: NumberFieldProps) {
  return (
    <LabelledField label={label} tip={tip}>
      {(id) => (
        <Input
          id={id}
          type="number"
          value={value ?? ''}
          placeholder={String(placeholder)}
          onChange={(event) => onChange(parseOptionalNumber(event.target.value))}
          {...bounds}
        />
      )}
    </LabelledField>
  )
}

/** The number that a text says; nothing for an empty text and for one that says none. */
export function parseOptionalNumber(text: string): number | undefined {
  const number = Number(text)
  return text.trim() === '' || Number.isNaN(number) ? undefined : number
}

export function TextField({ label, tip, value, onChange, placeholder }: Field<string> & { placeholder: string }) {
  return (
    <LabelledField label={label} tip={tip}>
      {(id) => (
        <Input
          id={id}
          value={value ?? ''}
          placeholder={placeholder}
          autoComplete="off"
          spellCheck={false}
          onChange={(event) => onChange(event.target.value || undefined)}
        />
      )}
    </LabelledField>
  )
}

interface ChoiceFieldProps extends Field<string> {
  /** What holds while nothing is chosen. There is no way back to it but switching the section off. */
  placeholder: string
  /** Values with the texts that show them; a plain value shows itself. */
  choices: (string | { value: string; label: string })[]
}

export function ChoiceField({ label, tip, value, onChange, placeholder, choices }: ChoiceFieldProps) {
  return (
    <LabelledField label={label} tip={tip}>
      {(id) => (
        <Select value={value ?? ''} onValueChange={onChange}>
          <SelectTrigger id={id}>
            <SelectValue placeholder={placeholder} />
          </SelectTrigger>
          <SelectContent>
            {choices.map((choice) => {
              const { value, label } = typeof choice === 'string' ? { value: choice, label: choice } : choice
              return (
                <SelectItem key={value} value={value}>
                  {label}
                </SelectItem>
              )
            })}
          </SelectContent>
        </Select>
      )}
    </LabelledField>
  )
}

interface SwitchFieldProps extends Field<boolean> {
  /** What holds while the record says nothing. */
  byDefault?: boolean
  /** Shown under the switch while it is on. */
  warning?: string
  /** In a box of its own, which takes the colour of a warning while it is on. */
  framed?: boolean
}

export function SwitchField({ label, tip, value, onChange, byDefault = false, warning, framed }: SwitchFieldProps) {
  const id = useId()
  const on = value ?? byDefault
  return (
    <div
      className={cn(
        'flex flex-col gap-1',
        framed && 'rounded-lg border border-border bg-surface px-4 py-1.5',
        framed && on && 'border-warning-border bg-warning-muted',
      )}
    >
      <div
        className={cn(
          'flex min-h-control items-center gap-2.5',
          framed ? 'justify-between' : 'flex-row-reverse justify-end',
        )}
      >
        <InfoLabel htmlFor={id} tip={tip}>
          {label}
        </InfoLabel>
        <Switch id={id} checked={on} onCheckedChange={onChange} aria-label={label} />
      </div>
      {on && warning && <p className="pb-1 text-warning text-xs">{warning}</p>}
    </div>
  )
}
