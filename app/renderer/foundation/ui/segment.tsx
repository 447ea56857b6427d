import type { ReactNode } from 'react'
import { Button } from './button'
import { cn } from './cn'

interface SegmentProps<Value extends string> {
  /** Names the group. */
  label: string
  value: Value
  onChange: (value: Value) => void
  choices: readonly { value: Value; label: ReactNode; hint?: string }[]
  className?: string
}

/** A choice between two or three ways to look at something, all in sight. */
export function Segment<Value extends string>({ label, value, onChange, choices, className }: SegmentProps<Value>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: buttons that belong together, no fields of a form
    <div role="group" aria-label={label} className={cn('flex gap-1', className)}>
      {choices.map((one) => (
        <Button
          key={one.value}
          type="button"
          size="sm"
          variant={value === one.value ? 'secondary' : 'ghost'}
          aria-pressed={value === one.value}
          title={one.hint}
          onClick={() => onChange(one.value)}
        >
          {one.label}
        </Button>
      ))}
    </div>
  )
}
