import { type ComponentProps, useState } from 'react'
import { ChipField, type SuggestingProps } from '@/foundation/ui/chip-field'
import { Field } from './fields'
import type { FieldBinding } from './use-form'

type TagsFieldProps = Omit<ComponentProps<typeof Field>, 'children'> &
  FieldBinding<string[]> &
  Pick<SuggestingProps, 'placeholder' | 'addLabel' | 'removeLabel'>

/** Words of one's own, each a chip once Enter or a comma follows it. They stay as they were typed, repeated ones too. */
export function TagsField({ value, onChange, placeholder, addLabel, removeLabel, ...field }: TagsFieldProps) {
  const [text, setText] = useState('')
  return (
    <Field {...field}>
      {({ id, 'aria-describedby': note }) => (
        <ChipField
          id={id}
          aria-describedby={note}
          mayRepeat
          value={value}
          onChange={onChange}
          text={text}
          onType={setText}
          placeholder={placeholder}
          addLabel={addLabel}
          removeLabel={removeLabel}
          drawValue={(tag) => tag}
        />
      )}
    </Field>
  )
}
