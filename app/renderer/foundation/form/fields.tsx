import { type ComponentProps, type ReactNode, useId } from 'react'
import { cn } from '@/foundation/ui/cn'
import { FormField } from '@/foundation/ui/form-field'
import { notesOf } from '@/foundation/ui/info-label'
import { Input, type InputProps } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { ServerSearch } from '@/foundation/ui/select-search'
import { SettingsRow } from '@/foundation/ui/settings-row'
import { Switch } from '@/foundation/ui/switch'
import { Textarea } from '@/foundation/ui/textarea'
import type { FieldBinding } from './use-form'

/** The props that all fields have in addition to their binding, which is `form.field('name')` or set by hand. */
export interface FieldTexts {
  label: ReactNode
  /** Marks the field as required. Whether it is empty is checked by the form's schema. */
  required?: boolean
  /** A tooltip on an icon next to the label, for details that only some users need. */
  tip?: string
  /** Shown below the control. An error replaces it. */
  hint?: ReactNode
  disabled?: boolean
  /** Renders the field as a row of a `SettingsSection`, with the label on the left and the control on the right. */
  row?: boolean
  className?: string
}

/** The value may be missing in the record, but `onChange` always reports one. */
type OptionalBinding<Value> = Omit<FieldBinding<Value>, 'value'> & { value: Value | undefined }

interface FieldProps extends FieldTexts {
  name?: string
  error?: string
  /**
   * The control consists of several inputs. It must refer to the label by `aria-labelledby`: its id followed by
   * "-label".
   */
  group?: boolean
  /** Renders the control, which needs all of the given props. */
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

/** Label, hint and error of a field. Use it directly only for controls that have no field component of their own. */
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
    /** For URLs, keys and code: monospaced, without spell check or capitalization. */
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

interface SelectFieldOption<Value extends string> {
  value: Value
  label: ReactNode
  /** A second line, shown in the open list only. */
  description?: string
  /** Can't be selected, but is shown if it is the current value. */
  disabled?: boolean
}

interface SelectFieldProps<Value extends string, None> extends FieldTexts {
  name?: string
  /** Empty or undefined if nothing is selected yet. */
  value: Value | '' | undefined
  onChange(value: NoInfer<Value> | (None extends string ? '' : never)): void
  error?: string
  placeholder?: string
  /** A plain string is its own label. */
  choices: readonly (Value | SelectFieldOption<Value>)[]
  /** The label of an additional first option, which clears the field. Without it, the field can't be cleared. */
  noneLabel?: None
  serverSearch?: ServerSearch
}

export function SelectField<Value extends string, None extends string | undefined = undefined>(
  props: SelectFieldProps<Value, None>,
) {
  const { value, onChange, placeholder, choices, noneLabel, serverSearch, ...field } = props
  return (
    <Field {...field}>
      {({ name, ...control }) => (
        <Select<Value | ''>
          value={value ?? ''}
          onValueChange={onChange as (value: Value | '') => void}
          disabled={control.disabled}
          name={name}
          serverSearch={serverSearch}
        >
          <SelectTrigger {...control}>
            <SelectValue placeholder={placeholder} className="[&_[data-description]]:hidden">
              {value ? undefined : placeholder && <span className="text-faint-foreground">{placeholder}</span>}
            </SelectValue>
          </SelectTrigger>
          <SelectContent>
            {noneLabel && <SelectItem value="">{noneLabel}</SelectItem>}
            {choices.map((choice) => {
              const one: SelectFieldOption<Value> =
                typeof choice === 'string' ? { value: choice, label: choice } : choice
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

/** An on/off setting. It is always a row of a `SettingsSection`. */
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
