import { useState } from 'react'
import { type FoundUser, type UserPickerValueMode, useUserPicker } from '@/foundation/people/use-user-picker'
import { Combobox, type ComboboxOption, type ComboboxProps } from './combobox'

interface UserPickerComboboxProps extends Omit<ComboboxProps, 'options' | 'filtered' | 'onType'> {
  peerKind?: string
  source?: FoundUser['source']
  valueMode?: UserPickerValueMode
}

/** A combobox over the people of the workspace, searched by the server as one types. */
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
  const { results, options, loading } = useUserPicker(allowCustom ? value : typed, peerKind, source, valueMode)

  // The list stays while the next search runs, and keeps the chosen person, whom a search for the bare id may miss.
  const [found, setFound] = useState({ results, options })
  if (!loading && found.results !== results) setFound({ results, options })
  const [chosen, setChosen] = useState<ComboboxOption>()
  const keepsChosen = chosen?.value === value && !found.options.some((option) => option.value === value)

  return (
    <Combobox
      {...props}
      value={value}
      allowCustom={allowCustom}
      options={keepsChosen ? [chosen, ...found.options] : found.options}
      filtered
      onType={setTyped}
      onSelect={(picked) => {
        setChosen(found.options.find((option) => option.value === picked))
        onSelect?.(picked)
      }}
    />
  )
}
