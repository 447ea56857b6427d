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

/** A choice of one out of a few, all in sight: between ways to look at something, or for a short setting. */
export function Segment<Value extends string>({ label, value, onChange, choices, className }: SegmentProps<Value>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: buttons that belong together, no fields of a form
    <div role="group" aria-label={label} className={cn(SEGMENT_FRAME, className)}>
      {choices.map((one) => (
        <Button
          key={one.value}
          type="button"
          variant="ghost"
          aria-pressed={value === one.value}
          title={one.hint}
          onClick={() => onChange(one.value)}
          className={SEGMENT_PART}
        >
          {one.label}
        </Button>
      ))}
    </div>
  )
}

/** Its line lies over the parts, which thus are as high as any button. More than fit go on in a second line. */
export const SEGMENT_FRAME =
  'flex w-fit max-w-full flex-wrap rounded-md bg-surface outline outline-border-strong -outline-offset-1'

export const SEGMENT_PART =
  'font-normal text-muted-foreground aria-pressed:bg-brand-muted aria-pressed:font-medium aria-pressed:text-brand'
