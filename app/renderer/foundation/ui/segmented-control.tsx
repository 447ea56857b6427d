import { type ReactNode, useEffect, useRef } from 'react'
import { Button } from './button'
import { cn } from './cn'

interface SegmentedControlProps<Value extends string> {
  /** The accessible label of the group. */
  label: string
  value: Value
  onChange: (value: Value) => void
  choices: readonly { value: Value; label: ReactNode; hint?: string }[]
  className?: string
}

/** A choice between a few options that are all visible, for views and short settings. */
export function SegmentedControl<Value extends string>({
  label,
  value,
  onChange,
  choices,
  className,
}: SegmentedControlProps<Value>) {
  const frame = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the pressed button changes with the value
  useEffect(() => {
    const chosen = frame.current?.querySelector<HTMLElement>('[aria-pressed=true]')
    if (frame.current && chosen) bringIntoView(frame.current, chosen)
  }, [value])
  return (
    // biome-ignore lint/a11y/useSemanticElements: a group of buttons, not of form fields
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

/** Scrolls only horizontally: `scrollIntoView` would scroll the page, too. */
function bringIntoView(frame: HTMLElement, part: HTMLElement) {
  const [outer, inner] = [frame.getBoundingClientRect(), part.getBoundingClientRect()]
  if (inner.left < outer.left || inner.right > outer.right) frame.scrollLeft += inner.left - outer.left - PEEK_WIDTH
}

/** In pixels. A part of the previous option stays visible, to show that there are more. */
const PEEK_WIDTH = 32

/**
 * The border is an outline, so that the options are as high as other buttons. If they don't fit, the group scrolls
 * sideways.
 */
export const SEGMENT_FRAME =
  'flex w-fit max-w-full overflow-x-auto rounded-md bg-surface outline outline-border-strong -outline-offset-1 [scrollbar-width:none]'

export const SEGMENT_PART =
  'font-normal text-muted-foreground focus-visible:-outline-offset-2 aria-pressed:bg-brand-muted aria-pressed:font-medium aria-pressed:text-brand'
