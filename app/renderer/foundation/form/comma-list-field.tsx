import { type ComponentProps, useState } from 'react'
import { isEqual } from '@/foundation/data/is-equal'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import { pastedCodeList, pastedList } from '@/foundation/format/pasted-list'
import { pasteAs } from '@/foundation/ui/input'
import { TextField } from './fields'
import type { FieldBinding } from './use-form'

type CommaListFieldProps = Omit<ComponentProps<typeof TextField>, 'value' | 'onChange'> & FieldBinding<string[]>

/** A list in one line, with commas between its entries. One that holds a comma itself stays whole while it is as it was. */
export function CommaListField({ value, onChange, ...field }: CommaListFieldProps) {
  const [begun] = useState(value)
  const [text, setText] = useState(joinCommaList(value))
  const read = (typed: string) => splitCommaList(typed, [...begun, ...value])
  return (
    <TextField
      {...field}
      onPaste={pasteAs(field.code ? pastedCodeList : pastedList)}
      // The typed text, with a comma that still waits for its entry, as long as it says the same.
      value={isEqual(read(text), value) ? text : joinCommaList(value)}
      onChange={(typed) => {
        setText(typed)
        onChange(read(typed))
      }}
    />
  )
}
