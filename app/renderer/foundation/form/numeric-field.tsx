import { type ComponentProps, type KeyboardEvent, type ReactNode, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input, type InputProps } from '@/foundation/ui/input'
import { Field } from './fields'
import { stepNumber } from './step-number'

/** How a kind of number is parsed and displayed, for example whole numbers or amounts of money. */
export interface NumericFormat {
  isWhole: boolean
  /** Returns undefined for an empty text, and NaN for one that isn't clearly a number. */
  parse: (text: string) => number | undefined
  /** Converts the value to the unit that the user sees. */
  toDisplay: (value: number) => number
  /** The error message for a text that can't be parsed. */
  describeError: (text: string, t: ReturnType<typeof useTexts<'common'>>['t']) => string
}

interface NumericControl {
  format: NumericFormat
  /** Undefined if the field is empty. NaN if its text can't be parsed: no form saves that. */
  value: number | undefined
  /** Declared as a method, so that handlers of required numbers, which don't accept `undefined`, fit too. */
  onChange(value: number | undefined, text: string): void
  /**
   * Lets the arrow keys change the value between `min` and `max`. Typed values are only checked by the form's schema.
   */
  step?: number | 'any'
  min?: number
  max?: number
  /** The default that applies while the field is empty. */
  placeholder?: number | string
}

export type NumericFieldProps = Omit<ComponentProps<typeof Field>, 'children' | 'group'> &
  NumericControl &
  Pick<InputProps, 'autoFocus' | 'onBlur'> & {
    /** Shown at the end of the input. */
    unit?: string
  }

/**
 * The base of all number fields. If the text can't be parsed, the field shows an error and its value is NaN. Forms
 * without a schema and `z.number()` reject NaN. Other schemas have to call `rejectNaN`.
 */
export function NumericField({ unit, error, ...props }: NumericFieldProps) {
  const { format, value, onChange, autoFocus, onBlur, step, min, max, placeholder, ...field } = props
  const typing = useTyping(format, value)
  return (
    <Field {...field} error={Number.isNaN(value) ? typing.error : error}>
      {(control) => (
        <WithUnit unit={unit}>
          <NumericControl
            {...control}
            {...{ typing, format, value, onChange, autoFocus, onBlur, step, min, max, placeholder }}
            className={unit && 'pr-12'}
          />
        </WithUnit>
      )}
    </Field>
  )
}

export type NumericInputProps = Omit<InputProps, 'type' | keyof NumericControl> &
  NumericControl & {
    /**
     * The typed text, if the parent stores it. A text that can't be parsed is then still there when the input is
     * mounted again.
     */
    typed?: string
  }

/** The input of a `NumericField` without label and error message, for tables. It needs an `aria-label`. */
export function NumericInput({ typed, ...props }: NumericInputProps) {
  const typing = useTyping(props.format, props.value, typed)
  return <NumericControl {...props} typing={typing} title={typing.error} />
}

/**
 * The typed text and its error. While the user types there is no error, since incomplete numbers often can't be parsed.
 */
function useTyping(format: NumericFormat, value: number | undefined, typed = '') {
  const { t } = useTexts('common')
  const [text, setText] = useState(typed)
  const [isTyping, setTyping] = useState(false)
  return {
    text,
    isTyping,
    error: Number.isNaN(value) && !isTyping ? format.describeError(text, t) : undefined,
    type: (next: string) => {
      setText(next)
      setTyping(true)
    },
    end: () => setTyping(false),
  }
}

/**
 * Shows the typed text until the input loses focus, then the parsed number. On focus the text is selected, so that
 * typing replaces it.
 */
function NumericControl(all: NumericInputProps & { typing: ReturnType<typeof useTyping> }) {
  const { typing, format, value, onChange, step, min, max, placeholder, onKeyDown, onBlur, ...props } = all
  const isMouseDown = useRef(false)
  const isInvalid = Number.isNaN(value)
  const shown = (number: number | undefined) =>
    typeof number === 'number' && !Number.isNaN(number) ? format.toDisplay(number) : undefined

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>) {
    if (event.key === 'Enter') typing.end()
    onKeyDown?.(event)
    const direction = event.key === 'ArrowUp' ? 1 : event.key === 'ArrowDown' && -1
    if (!step || !direction || isInvalid) return
    event.preventDefault()
    typing.end()
    const next = stepNumber(value ?? 0, direction, { step, min, max })
    onChange(next, String(format.toDisplay(next)))
  }

  return (
    <Input
      inputMode={format.isWhole ? 'numeric' : 'decimal'}
      autoComplete="off"
      {...(step && {
        role: 'spinbutton',
        'aria-valuemin': shown(min),
        'aria-valuemax': shown(max),
        'aria-valuenow': shown(value),
      })}
      {...props}
      aria-invalid={props['aria-invalid'] || typing.error ? true : undefined}
      placeholder={placeholder?.toString()}
      value={typing.isTyping || isInvalid ? typing.text : (shown(value) ?? '')}
      onChange={({ target }) => {
        typing.type(target.value)
        onChange(format.parse(target.value), target.value)
      }}
      onKeyDown={handleKeyDown}
      // A click sets the cursor after the focus event. So the text is selected on mouse up, unless the user has
      // selected a part.
      onMouseDown={({ currentTarget }) => {
        isMouseDown.current = document.activeElement !== currentTarget
      }}
      onFocus={({ currentTarget }) => isMouseDown.current || currentTarget.select()}
      onMouseUp={({ currentTarget }) => {
        if (isMouseDown.current && currentTarget.selectionStart === currentTarget.selectionEnd) currentTarget.select()
        isMouseDown.current = false
      }}
      onBlur={(event) => {
        isMouseDown.current = false
        typing.end()
        onBlur?.(event)
      }}
    />
  )
}

/** Shows a unit inside the input, which needs padding on the right. */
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
