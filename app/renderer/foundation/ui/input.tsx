import type { ClipboardEvent, ComponentProps } from 'react'
import { cleanPastedSecret, cleanPastedText } from '../format/clean-pasted-text'
import { cn } from './cn'

/** The styles that all fields share: input, text area, select and combobox. */
export const FIELD_CLASSES = cn(
  'w-full min-w-0 rounded-md border border-input bg-surface text-foreground text-sm transition-colors',
  'placeholder:text-faint-foreground hover:border-muted-foreground pointer-coarse:text-base',
  'focus-visible:border-ring focus-visible:outline-2 focus-visible:outline-ring/35 focus-visible:outline-offset-0',
  'disabled:cursor-not-allowed disabled:bg-muted disabled:opacity-60 [&[readonly]]:bg-muted',
  'aria-invalid:border-danger aria-invalid:outline-danger/35',
)

export interface InputProps extends ComponentProps<'input'> {
  /** Without "number", which reads "35.000" as 35. Use `foundation/form/number-field.tsx` for numbers. */
  type?: 'text' | 'email' | 'password' | 'search' | 'tel' | 'url' | 'date' | 'time' | 'datetime-local' | 'file'
  /** Whitespace at the ends is part of the value. */
  verbatim?: boolean
}

/**
 * A text field. With `spellCheck={false}` it is for ids, keys and the like: pasted text is cleaned (see
 * `cleanPastedText`).
 */
export function Input({ verbatim, className, ...props }: InputProps) {
  const isCode = isCodeField(props)
  return (
    <input
      onPaste={isCode ? pasteAs(verbatim ? cleanPastedSecret : cleanPastedText) : undefined}
      className={cn(
        FIELD_CLASSES,
        'h-control text-ellipsis px-2.5',
        'file:mr-3 file:h-full file:border-0 file:bg-transparent file:font-medium file:text-foreground file:text-sm',
        className,
      )}
      {...props}
      {...(isCode && !verbatim && !SEARCHES.includes(props.role ?? props.type ?? '') && cleanOnLeave(props))}
    />
  )
}

/** The roles and types of search fields. Searches ignore whitespace at the ends, so their text isn't cleaned. */
const SEARCHES = ['search', 'combobox']

/**
 * Phone keyboards add a space after a suggestion, even after a key from the clipboard, and report it as typed. It is
 * removed when the field loses the focus or is submitted.
 */
function cleanOnLeave({ onFocus, onBlur, onKeyDown }: InputProps): InputProps {
  return {
    onFocus(event) {
      initialValues.set(event.currentTarget, event.currentTarget.value)
      onFocus?.(event)
    },
    onBlur(event) {
      cleanValue(event.currentTarget)
      onBlur?.(event)
    },
    onKeyDown(event) {
      if (event.key === 'Enter') cleanValue(event.currentTarget)
      onKeyDown?.(event)
    },
  }
}

/** The value when the field got the focus. If the user doesn't change it, it isn't cleaned. */
const initialValues = new WeakMap<HTMLInputElement, string>()

function cleanValue(field: HTMLInputElement) {
  const text = cleanPastedText(field.value)
  // Email fields have no spaces at their ends, and don't support `setRangeText`.
  if (text === field.value || field.value === initialValues.get(field) || field.type === 'email') return
  field.setRangeText(text, 0, field.value.length, 'end')
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

function isCodeField({ type = 'text', spellCheck, autoComplete }: InputProps): boolean {
  // An existing password may contain whitespace.
  if (autoComplete === 'current-password') return false
  return spellCheck === false || ['email', 'password', 'search', 'tel', 'url'].includes(type)
}

/** Returns a paste handler that inserts the cleaned text: `onPaste={pasteAs(cleanPastedText)}`. */
export function pasteAs(clean: typeof cleanPastedText) {
  return (event: ClipboardEvent<HTMLInputElement>) => {
    const { value, selectionStart, selectionEnd } = event.currentTarget
    const copied = event.clipboardData.getData('text/plain')
    // Email fields don't report the position of the cursor.
    const text = clean(copied, {
      before: value.slice(0, selectionStart ?? 0),
      after: value.slice(selectionEnd ?? value.length),
    })
    if (text === copied) return
    // Only the deprecated `execCommand` inserts text in a way that the user can undo.
    if (!text || document.execCommand('insertText', false, text)) event.preventDefault()
  }
}
