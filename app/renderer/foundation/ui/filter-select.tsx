import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from './select'

interface FilterSelectProps<Value extends string> {
  label: string
  /** An empty text shows everything. */
  value: Value | ''
  onChange: (value: Value | '') => void
  /** A plain string is both value and label. */
  choices: readonly (Value | { value: Value; label: ReactNode })[]
  /**
   * The label of the option that shows everything. If it is given, such as "All categories", the trigger omits `label`.
   */
  allLabel?: string
}

/** A select that filters a list by a single value. */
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
          const option = typeof choice === 'string' ? { value: choice, label: choice } : choice
          return (
            <SelectItem key={option.value} value={option.value}>
              {option.label}
            </SelectItem>
          )
        })}
      </SelectContent>
    </Select>
  )
}
