import { type ComponentProps, useState } from 'react'
import { isEqual } from '@/foundation/data/is-equal'
import { cleanPastedCodeList, cleanPastedList } from '@/foundation/format/clean-pasted-list'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import { pasteAs } from '@/foundation/ui/input'
import { TextField } from './fields'
import type { FieldBinding } from './use-form'

type CommaListFieldProps = Omit<ComponentProps<typeof TextField>, 'value' | 'onChange'> & FieldBinding<string[]>

/** Edits a list as comma-separated text. An existing entry that contains a comma isn't split. */
export function CommaListField({ value, onChange, ...field }: CommaListFieldProps) {
  const [initial] = useState(value)
  const [text, setText] = useState(joinCommaList(value))
  const read = (typed: string) => splitCommaList(typed, [...initial, ...value])
  return (
    <TextField
      {...field}
      onPaste={pasteAs(field.code ? cleanPastedCodeList : cleanPastedList)}
      // Keeps the typed text while it matches the value. `joinCommaList` would remove a trailing comma while the user
      // types.
      value={isEqual(read(text), value) ? text : joinCommaList(value)}
      onChange={(typed) => {
        setText(typed)
        onChange(read(typed))
      }}
    />
  )
}
