import { useState } from 'react'
import { type FoundUser, type UserPickerValueMode, useUserPicker } from '@/foundation/people/use-user-picker'
import { Combobox, type ComboboxOption, type ComboboxProps } from './combobox'

interface UserPickerComboboxProps extends Omit<ComboboxProps, 'options' | 'filtered' | 'areOld' | 'onType'> {
  peerKind?: string
  source?: FoundUser['source']
  valueMode?: UserPickerValueMode
}

/** A combobox for the people of the workspace, who are searched on the server while the user types. */
export function UserPickerCombobox({
  peerKind,
  source,
  valueMode,
  value,
  onSelect,
  allowCustom = true,
  ...props
}: UserPickerComboboxProps) {
  const [typed, setTyped] = useState('')
  const { options, isOld } = useUserPicker(allowCustom ? value : typed, peerKind, source, valueMode)

  // Keeps the chosen person in the list, because a search for the id may not find them.
  const [chosen, setChosen] = useState<ComboboxOption>()
  const keepsChosen = chosen?.value === value && !options.some((option) => option.value === value)

  return (
    <Combobox
      {...props}
      value={value}
      allowCustom={allowCustom}
      options={keepsChosen ? [chosen, ...options] : options}
      filtered
      areOld={isOld}
      onType={setTyped}
      onSelect={(picked) => {
        setChosen(options.find((option) => option.value === picked))
        onSelect?.(picked)
      }}
    />
  )
}
