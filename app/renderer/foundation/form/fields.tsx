import { type ComponentProps, type ReactNode, useId } from 'react'
import { cn } from '@/foundation/ui/cn'
import { FormField } from '@/foundation/ui/form-field'
import { notesOf } from '@/foundation/ui/info-label'
import { Input, type InputProps } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { SelectSearching } from '@/foundation/ui/select-search'
import { SettingsRow } from '@/foundation/ui/settings-row'
import { Switch } from '@/foundation/ui/switch'
import { Textarea } from '@/foundation/ui/textarea'
import type { FieldBinding } from './use-form'

/** What every field of the kit takes beside its binding: `form.field('name')`, `edits.field('name')`, or by hand. */
export interface FieldTexts {
  label: ReactNode
  /** It can't be left empty, which a mark beside the label tells. That it isn't is for the form's rules. */
  required?: boolean
  /** Behind an icon, for what only some need to know. */
  tip?: string
  /** Under the control; an error takes its place. */
  hint?: ReactNode
  disabled?: boolean
  /** As one row of a `SettingsSection`: what it is on the left, the control on the right. */
  row?: boolean
  className?: string
}

/** A record may leave a value out; the field then reports one all the same. */
type OptionalBinding<Value> = Omit<FieldBinding<Value>, 'value'> & { value: Value | undefined }

interface FieldProps extends FieldTexts {
  name?: string
  error?: string
  /** The control is a group of several, which names the label by `aria-labelledby`: the id with "-label". */
  group?: boolean
  /** Draws the control, which takes all that is handed over. */
  children: (control: ControlProps) => ReactNode
}

interface ControlProps {
  id: string
  name?: string
  disabled?: boolean
  'aria-required'?: true
  'aria-invalid'?: true
  'aria-describedby'?: string
}

/** The frame of every field, for controls that have no field of their own here. */
export function Field({ name, disabled, row, children, ...texts }: FieldProps) {
  const { error } = texts
  const id = useId()
  const control = children({
    id,
    name,
    disabled,
    'aria-required': texts.required ? true : undefined,
    'aria-invalid': error ? true : undefined,
    'aria-describedby': notesOf(id, texts),
  })
  if (!row) {
    return (
      <FormField id={id} {...texts}>
        {control}
      </FormField>
    )
  }
  return (
    <SettingsRow id={id} {...texts} className={cn('max-sm:*:basis-full', texts.className)}>
      <div className="w-56 max-sm:w-full">{control}</div>
    </SettingsRow>
  )
}

type TextFieldProps = FieldTexts &
  OptionalBinding<string> &
  Pick<
    InputProps,
    | 'type'
    | 'placeholder'
    | 'autoComplete'
    | 'autoFocus'
    | 'maxLength'
    | 'inputMode'
    | 'readOnly'
    | 'onFocus'
    | 'onBlur'
    | 'onPaste'
    | 'spellCheck'
    | 'verbatim'
  > & {
    /** For addresses, keys and code: no corrections, letters of equal width. */
    code?: boolean
  }

export function TextField({
  value,
  onChange,
  code,
  type,
  placeholder,
  autoComplete = 'off',
  ...props
}: TextFieldProps) {
  const { autoFocus, maxLength, inputMode, readOnly, onFocus, onBlur, onPaste, spellCheck, verbatim, ...field } = props
  return (
    <Field {...field}>
      {(control) => (
        <Input
          {...control}
          type={type}
          placeholder={placeholder}
          autoComplete={autoComplete}
          autoFocus={autoFocus}
          maxLength={maxLength}
          inputMode={inputMode}
          readOnly={readOnly}
          onFocus={onFocus}
          onBlur={onBlur}
          {...(onPaste && { onPaste })}
          spellCheck={spellCheck}
          verbatim={verbatim}
          {...(code && CODE)}
          value={value ?? ''}
          onChange={(event) => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}

const CODE = { spellCheck: false, autoCapitalize: 'none', className: 'font-mono' } as const

type TextAreaFieldProps = FieldTexts &
  OptionalBinding<string> &
  Pick<ComponentProps<'textarea'>, 'placeholder' | 'rows' | 'autoFocus' | 'maxLength' | 'readOnly'> & { code?: boolean }

export function TextAreaField({
  value,
  onChange,
  code,
  placeholder,
  rows = 3,
  autoFocus,
  maxLength,
  readOnly,
  ...field
}: TextAreaFieldProps) {
  return (
    <Field {...field}>
      {(control) => (
        <Textarea
          {...control}
          placeholder={placeholder}
          rows={rows}
          autoFocus={autoFocus}
          maxLength={maxLength}
          readOnly={readOnly}
          {...(code && CODE)}
          value={value ?? ''}
          onChange={(event) => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}

interface ChoiceOption<Value extends string> {
  value: Value
  label: ReactNode
  /** A second line in the list, which the closed field leaves out. */
  description?: string
  /** Shown where it is the choice, but not to be chosen. */
  disabled?: boolean
}

interface ChoiceFieldProps<Value extends string, None> extends FieldTexts {
  name?: string
  /** Without one nothing is chosen yet. */
  value: Value | '' | undefined
  onChange(value: NoInfer<Value> | (None extends string ? '' : never)): void
  error?: string
  placeholder?: string
  /** A plain value shows itself. */
  choices: readonly (Value | ChoiceOption<Value>)[]
  /** Names a first choice that takes the others back. Only with it the field can be emptied. */
  noneLabel?: None
  searching?: SelectSearching
}

export function ChoiceField<Value extends string, None extends string | undefined = undefined>(
  props: ChoiceFieldProps<Value, None>,
) {
  const { value, onChange, placeholder, choices, noneLabel, searching, ...field } = props
  return (
    <Field {...field}>
      {({ name, ...control }) => (
        <Select<Value | ''>
          value={value ?? ''}
          onValueChange={onChange as (value: Value | '') => void}
          disabled={control.disabled}
          name={name}
          searching={searching}
        >
          <SelectTrigger {...control}>
            <SelectValue placeholder={placeholder} className="[&_[data-description]]:hidden">
              {value ? undefined : placeholder && <span className="text-faint-foreground">{placeholder}</span>}
            </SelectValue>
          </SelectTrigger>
          <SelectContent>
            {noneLabel && <SelectItem value="">{noneLabel}</SelectItem>}
            {choices.map((choice) => {
              const one: ChoiceOption<Value> = typeof choice === 'string' ? { value: choice, label: choice } : choice
              return (
                <SelectItem key={one.value} value={one.value} disabled={one.disabled}>
                  {one.description ? (
                    <span className="flex flex-col">
                      {one.label}
                      <span data-description className="text-muted-foreground text-xs">
                        {one.description}
                      </span>
                    </span>
                  ) : (
                    one.label
                  )}
                </SelectItem>
              )
            })}
          </SelectContent>
        </Select>
      )}
    </Field>
  )
}

type SwitchFieldProps = Omit<FieldTexts, 'row' | 'required'> & OptionalBinding<boolean>

/** A setting that is on or off, always as a row of a `SettingsSection`. */
export function SwitchField({ value, onChange, name, disabled, ...texts }: SwitchFieldProps) {
  const id = useId()
  return (
    <SettingsRow id={id} {...texts}>
      <Switch
        id={id}
        name={name}
        disabled={disabled}
        checked={value ?? false}
        onCheckedChange={onChange}
        aria-describedby={notesOf(id, texts)}
      />
    </SettingsRow>
  )
}
