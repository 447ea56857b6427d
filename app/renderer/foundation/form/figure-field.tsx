import { type ComponentProps, type KeyboardEvent, type ReactNode, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input, type InputProps } from '@/foundation/ui/input'
import { Field } from './fields'
import { nextStep } from './next-step'

/** One kind of number: how people write it, and what tells them how. */
export interface Figure {
  isWhole: boolean
  /** Undefined for nothing, NaN for what says no number for sure. */
  read: (text: string) => number | undefined
  /** As people see it, in their unit. */
  show: (value: number) => number
  /** What is wrong with a text that can't be read, and how to write it. */
  problemOf: (text: string, t: ReturnType<typeof useTexts<'common'>>['t']) => string
}

interface FigureControl {
  figure: Figure
  /** Nothing while the field is empty, NaN while its text can't be read, which no form saves. */
  value: number | undefined
  /** A method, so that a field which may be emptied also serves a value that must be there in the end. */
  onChange(value: number | undefined, text: string): void
  /** Makes the arrow keys step, within the limits. These refuse nothing that is typed: the form's schema does. */
  step?: number | 'any'
  min?: number
  max?: number
  /** What holds while the field is empty. */
  placeholder?: number | string
}

export type FigureFieldProps = Omit<ComponentProps<typeof Field>, 'children' | 'group'> &
  FigureControl &
  Pick<InputProps, 'autoFocus' | 'onBlur'> & {
    /** Stands at the end of the field. */
    unit?: string
  }

/**
 * The field of every number. It says by itself that a text can't be read, and holds NaN then. A form without rules and
 * `z.number()` refuse that, a `z.custom()` by `refuseUnreadable`.
 */
export function FigureField({ unit, error, ...props }: FigureFieldProps) {
  const { figure, value, onChange, autoFocus, onBlur, step, min, max, placeholder, ...field } = props
  const typing = useTyping(figure, value)
  return (
    <Field {...field} error={Number.isNaN(value) ? typing.problem : error}>
      {(control) => (
        <WithUnit unit={unit}>
          <TypedFigure
            {...control}
            {...{ typing, figure, value, onChange, autoFocus, onBlur, step, min, max, placeholder }}
            className={unit && 'pr-12'}
          />
        </WithUnit>
      )}
    </Field>
  )
}

export type FigureInputProps = Omit<InputProps, 'type' | keyof FigureControl> &
  FigureControl & {
    /** What was typed, where that outlives the control: shown again while it can't be read. */
    typed?: string
  }

/** For tables, whose headings name it: it needs an `aria-label`. */
export function FigureInput({ typed, ...props }: FigureInputProps) {
  const typing = useTyping(props.figure, props.value, typed)
  return <TypedFigure {...props} typing={typing} title={typing.problem} />
}

/** What is being typed. Half a number often can't be read: nobody is told so before the text is whole. */
function useTyping(figure: Figure, value: number | undefined, typed = '') {
  const { t } = useTexts('common')
  const [text, setText] = useState(typed)
  const [isTyping, setTyping] = useState(false)
  return {
    text,
    isTyping,
    problem: Number.isNaN(value) && !isTyping ? figure.problemOf(text, t) : undefined,
    type: (next: string) => {
      setText(next)
      setTyping(true)
    },
    end: () => setTyping(false),
  }
}

/**
 * What is typed stays as it is until the field is left; then it shows the number that was understood. Whoever comes to it
 * finds the text selected, so that what is typed takes its place.
 */
function TypedFigure(all: FigureInputProps & { typing: ReturnType<typeof useTyping> }) {
  const { typing, figure, value, onChange, step, min, max, placeholder, onKeyDown, onBlur, ...props } = all
  const isPressed = useRef(false)
  const isUnreadable = Number.isNaN(value)
  const shown = (number: number | undefined) =>
    typeof number === 'number' && !Number.isNaN(number) ? figure.show(number) : undefined

  function press(event: KeyboardEvent<HTMLInputElement>) {
    if (event.key === 'Enter') typing.end()
    onKeyDown?.(event)
    const direction = event.key === 'ArrowUp' ? 1 : event.key === 'ArrowDown' && -1
    if (!step || !direction || isUnreadable) return
    event.preventDefault()
    typing.end()
    const next = nextStep(value ?? 0, direction, { step, min, max })
    onChange(next, String(figure.show(next)))
  }

  return (
    <Input
      inputMode={figure.isWhole ? 'numeric' : 'decimal'}
      autoComplete="off"
      {...(step && {
        role: 'spinbutton',
        'aria-valuemin': shown(min),
        'aria-valuemax': shown(max),
        'aria-valuenow': shown(value),
      })}
      {...props}
      aria-invalid={props['aria-invalid'] || typing.problem ? true : undefined}
      placeholder={placeholder?.toString()}
      value={typing.isTyping || isUnreadable ? typing.text : (shown(value) ?? '')}
      onChange={({ target }) => {
        typing.type(target.value)
        onChange(figure.read(target.value), target.value)
      }}
      onKeyDown={press}
      // A press sets the cursor, or marks a part, after the field has got the focus: its end is the time to select.
      onMouseDown={({ currentTarget }) => {
        isPressed.current = document.activeElement !== currentTarget
      }}
      onFocus={({ currentTarget }) => isPressed.current || currentTarget.select()}
      onMouseUp={({ currentTarget }) => {
        if (isPressed.current && currentTarget.selectionStart === currentTarget.selectionEnd) currentTarget.select()
        isPressed.current = false
      }}
      onBlur={(event) => {
        isPressed.current = false
        typing.end()
        onBlur?.(event)
      }}
    />
  )
}

/** Writes a unit into the end of an input, which leaves room for it. */
function WithUnit({ unit, children }: { unit: string | undefined; children: ReactNode }) {
  if (!unit) return children
  return (
    <div className="relative">
      {children}
      <span className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-muted-foreground text-sm">
        {unit}
      </span>
    </div>
  )
}
