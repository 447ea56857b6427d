import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from './select'

interface FilterSelectProps<Value extends string> {
  label: string
  /** An empty text lets everything through. */
  value: Value | ''
  onChange: (value: Value | '') => void
  /** A plain value shows itself. */
  choices: readonly (Value | { value: Value; label: ReactNode })[]
  /** What stands for "everything". One that says of what, as "All categories", spares the label beside it. */
  allLabel?: string
}

/** Narrows a list to one value, or to none. */
export function FilterSelect<Value extends string>(props: FilterSelectProps<Value>) {
  const { t } = useTexts('common')
  const { label, value, onChange, choices, allLabel } = props
  return (
    <Select<Value | ''> value={value} onValueChange={onChange}>
      <SelectTrigger className="w-fit max-w-full" aria-label={label}>
        <span className="flex min-w-0 gap-1.5">
          {!allLabel && <span className="text-muted-foreground">{label}</span>}
          <SelectValue />
        </span>
      </SelectTrigger>
      <SelectContent>
        <SelectItem value="">{allLabel ?? t('all')}</SelectItem>
        {choices.map((choice) => {
          const one = typeof choice === 'string' ? { value: choice, label: choice } : choice
          return (
            <SelectItem key={one.value} value={one.value}>
              {one.label}
            </SelectItem>
          )
        })}
      </SelectContent>
    </Select>
  )
}
