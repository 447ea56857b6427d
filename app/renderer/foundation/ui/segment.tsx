import { type ReactNode, useEffect, useRef } from 'react'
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
  const frame = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the chosen part is another one with every value
  useEffect(() => {
    const chosen = frame.current?.querySelector<HTMLElement>('[aria-pressed=true]')
    if (frame.current && chosen) bringIntoView(frame.current, chosen)
  }, [value])
  return (
    // biome-ignore lint/a11y/useSemanticElements: buttons that belong together, no fields of a form
    <div ref={frame} role="group" aria-label={label} className={cn(SEGMENT_FRAME, className)}>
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

/** Only sideways: `scrollIntoView` would move the page, too. */
function bringIntoView(frame: HTMLElement, part: HTMLElement) {
  const [outer, inner] = [frame.getBoundingClientRect(), part.getBoundingClientRect()]
  if (inner.left < outer.left || inner.right > outer.right) frame.scrollLeft += inner.left - outer.left - NEIGHBOUR
}

/** So much of the part before shows that there is more. */
const NEIGHBOUR = 32

/** Its line lies over the parts, which thus are as high as any button. More than fit are reached by scrolling. */
export const SEGMENT_FRAME =
  'flex w-fit max-w-full overflow-x-auto rounded-md bg-surface outline outline-border-strong -outline-offset-1 [scrollbar-width:none]'

export const SEGMENT_PART =
  'font-normal text-muted-foreground focus-visible:-outline-offset-2 aria-pressed:bg-brand-muted aria-pressed:font-medium aria-pressed:text-brand'
