import { Slider as Headless } from '@base-ui/react/slider'
import { cn } from './cn'

interface SliderProps {
  id?: string
  value: number
  onValueChange: (value: number) => void
  min?: number
  max?: number
  step?: number
  disabled?: boolean
  className?: string
  'aria-label'?: string
  'aria-labelledby'?: string
}

/** A horizontal slider for one number. */
export function Slider({ id, value, onValueChange, className, ...props }: SliderProps) {
  const { 'aria-label': label, 'aria-labelledby': labelledBy, ...range } = props
  return (
    <Headless.Root
      value={value}
      onValueChange={(next) => onValueChange(next as number)}
      thumbAlignment="edge"
      className={cn('w-full data-disabled:cursor-not-allowed data-disabled:opacity-50', className)}
      {...range}
    >
      <Headless.Control className="flex h-control-sm touch-none select-none items-center">
        <Headless.Track className="h-1 w-full rounded-full bg-input forced-colors:bg-[CanvasText]">
          <Headless.Indicator className="rounded-full bg-primary forced-colors:bg-[Highlight]" />
          <Headless.Thumb
            id={id}
            aria-label={label}
            aria-labelledby={labelledBy}
            className="size-4 rounded-full border border-primary bg-surface shadow-sm transition-colors has-focus-visible:outline-2 has-focus-visible:outline-ring has-focus-visible:outline-offset-2"
          />
        </Headless.Track>
      </Headless.Control>
    </Headless.Root>
  )
}
