import { type ComponentProps, useState } from 'react'
import { Input } from './input'

interface CountInputProps extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange' | 'type'> {
  value: number
  onChange: (count: number) => void
}

/** Whole numbers from 1. An emptied field counts as 1 and can still be typed into. */
export function CountInput({ value, onChange, ...input }: CountInputProps) {
  const [typed, setTyped] = useState<string>()
  return (
    <Input
      {...input}
      type="number"
      inputMode="numeric"
      min={1}
      step={1}
      value={typed ?? value}
      onChange={({ target }) => {
        setTyped(target.value)
        onChange(Math.max(1, Number.parseInt(target.value, 10) || 1))
      }}
      onBlur={() => setTyped(undefined)}
    />
  )
}
