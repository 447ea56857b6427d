import type { ComponentProps } from 'react'
import { ChipField, type ChipFieldProps } from '@/foundation/ui/chip-field'
import { Field } from './fields'
import { useUnfinishedText } from './unfinished-text'
import type { FieldBinding } from './use-form'

type TagsFieldProps = Omit<ComponentProps<typeof Field>, 'children'> &
  FieldBinding<string[]> &
  Pick<ChipFieldProps, 'placeholder' | 'addLabel' | 'removeLabel'>

/** A list of free texts. Duplicates are allowed. */
export function TagsField({ value, onChange, placeholder, addLabel, removeLabel, ...field }: TagsFieldProps) {
  const typing = useUnfinishedText()
  return (
    <Field {...field}>
      {({ id, 'aria-describedby': note }) => (
        <ChipField
          id={id}
          aria-describedby={note}
          mayRepeat
          value={value}
          onChange={onChange}
          {...typing}
          placeholder={placeholder}
          addLabel={addLabel}
          removeLabel={removeLabel}
          renderValue={(tag) => tag}
        />
      )}
    </Field>
  )
}
