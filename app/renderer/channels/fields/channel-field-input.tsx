import { Pencil } from 'lucide-react'
import { useRef } from 'react'
import { Field, SelectField, SwitchField, TextAreaField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { SkillMultiSelect } from '@/resources/skills/skill-multi-select'
import { ToolNameSelect } from '@/resources/tools/tool-name-select'
import { AllowFromTagInput } from './allow-from-tag-input'
import type { ChannelFieldSchema } from './channel-field-schema'
import { OriginsInput } from './origins-input'
import { SavedLabel } from './saved-label'

interface ChannelFieldInputProps {
  field: ChannelFieldSchema
  value: unknown
  onChange: (value: unknown) => void
  channelType: string
  isEdit?: boolean
  disabled?: boolean
  savedValue?: unknown
  error?: string
}

/** Renders a field with the control of its type. `onChange` may get undefined when the user clears the field. */
export function ChannelFieldInput({ field, value, onChange, channelType, isEdit, ...props }: ChannelFieldInputProps) {
  const { t, tOr } = useTexts('channel-fields')
  const { disabled, savedValue, error } = props
  const textOf = (name: string) => tOr(`${channelType}.${field.key}.${name}`, '')
  const isSaved = !!isEdit && savedValue !== undefined && savedValue !== null && savedValue !== ''
  const keepsSaved = isSaved || (isEdit && field.type === 'password')
  const tip = [disabled ? textOf('disabledHint') : textOf('help'), keepsSaved && t('keepSaved')]
  const frame = {
    label: textOf('label'),
    required: field.required && !isEdit,
    tip: tip.filter(Boolean).join(' '),
    disabled,
    error,
  }
  const placeholder = textOf('placeholder')
  const list = Array.isArray(value) ? (value as string[]) : []
  const changeList = (next: string[]) => onChange(next.length ? next : undefined)
  const choices = (field.options ?? []).map((option) => ({ value: option, label: textOf(`options.${option}`) }))

  switch (field.type) {
    case 'text':
    case 'password':
      return (
        <TypedField
          {...frame}
          isSecret={field.type === 'password'}
          value={textFrom(value)}
          onChange={onChange}
          placeholder={isSaved ? String(savedValue) : placeholder}
          isSaved={isSaved}
        />
      )
    case 'number':
      return (
        <NumberField
          {...frame}
          value={typeof value === 'number' ? value : undefined}
          onChange={onChange}
          placeholder={typeof field.defaultValue === 'number' ? field.defaultValue : undefined}
        />
      )
    case 'boolean':
      return <SwitchField {...frame} value={!!(value ?? field.defaultValue)} onChange={onChange} />
    case 'select':
      return (
        <SelectField
          {...frame}
          disabled={false}
          value={textFrom(value ?? field.defaultValue)}
          onChange={onChange}
          choices={choices}
        />
      )
    case 'tristate':
      return (
        <SelectField
          {...frame}
          value={textFrom(value) || 'inherit'}
          onChange={(next) => onChange(VALUES_OF_CHOICES.has(next) ? VALUES_OF_CHOICES.get(next) : next)}
          choices={choices}
        />
      )
    case 'textarea':
      return (
        <TextAreaField
          {...frame}
          className="col-span-full"
          rows={2}
          value={textFrom(value)}
          onChange={(text) => onChange(text || undefined)}
          placeholder={placeholder}
        />
      )
    case 'tool-select':
      return (
        <Field {...frame} className="col-span-full">
          {({ id, 'aria-describedby': notes }) => (
            <ToolNameSelect id={id} aria-describedby={notes} value={list} onChange={changeList} />
          )}
        </Field>
      )
    case 'skill-select':
      return (
        <Field {...frame} className="col-span-full">
          {({ id, 'aria-describedby': notes }) => (
            <SkillMultiSelect id={id} aria-describedby={notes} value={list} onChange={changeList} />
          )}
        </Field>
      )
    case 'origins':
      return (
        <Field {...frame} tip={undefined} hint={frame.tip} className="col-span-full">
          {(control) => <OriginsInput {...control} value={value} onChange={onChange} />}
        </Field>
      )
    case 'tags':
      return (
        <Field {...frame} className="col-span-full">
          {({ id, 'aria-describedby': notes }) => (
            <AllowFromTagInput
              id={id}
              aria-describedby={notes}
              value={list}
              onChange={changeList}
              placeholder={placeholder || t('allowedUsersPlaceholder')}
            />
          )}
        </Field>
      )
  }
}

/** The stored values of these options. Other options are stored as they are. */
const VALUES_OF_CHOICES = new Map<string, boolean | undefined>([
  ['inherit', undefined],
  ['true', true],
  ['false', false],
])

interface FieldFrame {
  label: string
  required?: boolean
  tip: string
  disabled?: boolean
  error?: string
}

interface TypedFieldProps extends FieldFrame {
  isSecret: boolean
  value: string
  onChange: (text: string) => void
  placeholder: string
  /** A value is stored. It stays unless the user types a new one. */
  isSaved: boolean
}

function TypedField({ isSecret, value, onChange, placeholder, isSaved, label, ...frame }: TypedFieldProps) {
  const { t } = useTexts('channel-fields')
  const input = useRef<HTMLInputElement>(null)
  return (
    <Field {...frame} label={isSaved ? <SavedLabel>{label}</SavedLabel> : label}>
      {(control) => (
        <div className="flex gap-1">
          <Input
            {...control}
            ref={input}
            type={isSecret ? 'password' : 'text'}
            autoComplete={isSecret ? 'new-password' : 'off'}
            spellCheck={false}
            autoCapitalize="none"
            value={value}
            placeholder={placeholder}
            onChange={({ target }) => onChange(target.value)}
          />
          {isSaved && (
            <IconButton
              label={t('editSaved')}
              onClick={() => {
                input.current?.focus()
                input.current?.select()
              }}
            >
              <Pencil />
            </IconButton>
          )}
        </div>
      )}
    </Field>
  )
}

function textFrom(value: unknown): string {
  return value === undefined || value === null ? '' : String(value)
}
