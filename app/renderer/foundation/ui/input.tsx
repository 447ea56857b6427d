import type { ClipboardEvent, ComponentProps } from 'react'
import { pastedText, pastedVerbatim } from '../format/pasted-text'
import { cn } from './cn'

/** The frame that every field shares: input, text area, select, combobox. */
export const FIELD_CLASSES = cn(
  'w-full min-w-0 rounded-md border border-input bg-surface text-foreground text-sm transition-colors',
  'placeholder:text-faint-foreground hover:border-muted-foreground pointer-coarse:text-base',
  'focus-visible:border-ring focus-visible:outline-2 focus-visible:outline-ring/35 focus-visible:outline-offset-0',
  'disabled:cursor-not-allowed disabled:bg-muted disabled:opacity-60 [&[readonly]]:bg-muted',
  'aria-invalid:border-danger aria-invalid:outline-danger/35',
)

export interface InputProps extends ComponentProps<'input'> {
  /** Not "number", which reads "35.000" as 35: see `foundation/form/number-field.tsx`. */
  type?: 'text' | 'email' | 'password' | 'search' | 'tel' | 'url' | 'date' | 'time' | 'datetime-local' | 'file'
  /** Blanks around it are part of it. */
  verbatim?: boolean
}

/** With `spellCheck={false}` it holds no words but an id, a key or the like, and what it is given is read as that. */
export function Input({ verbatim, className, ...props }: InputProps) {
  const isCode = isExact(props)
  return (
    <input
      onPaste={isCode ? pasteAs(verbatim ? pastedVerbatim : pastedText) : undefined}
      className={cn(
        FIELD_CLASSES,
        'h-control text-ellipsis px-2.5',
        'file:mr-3 file:h-full file:border-0 file:bg-transparent file:font-medium file:text-foreground file:text-sm',
        className,
      )}
      {...props}
      {...(isCode && !verbatim && !SEARCHES.includes(props.role ?? props.type ?? '') && tidiedWhenLeft(props))}
    />
  )
}

/** They are read without blanks anyway, and what is typed there is no value yet. */
const SEARCHES = ['search', 'combobox']

/**
 * The keyboards of phones put a blank behind what they propose, also behind a key from the clipboard, and call that
 * typing. It goes when the field is left or sent.
 */
function tidiedWhenLeft({ onFocus, onBlur, onKeyDown }: InputProps): InputProps {
  return {
    onFocus(event) {
      begun.set(event.currentTarget, event.currentTarget.value)
      onFocus?.(event)
    },
    onBlur(event) {
      tidy(event.currentTarget)
      onBlur?.(event)
    },
    onKeyDown(event) {
      if (event.key === 'Enter') tidy(event.currentTarget)
      onKeyDown?.(event)
    },
  }
}

/** What was there when somebody came to a field: what they leave as it is stays. */
const begun = new WeakMap<HTMLInputElement, string>()

function tidy(field: HTMLInputElement) {
  const text = pastedText(field.value)
  // An address for e-mail has no such blanks, and lets no script write into it like this.
  if (text === field.value || field.value === begun.get(field) || field.type === 'email') return
  field.setRangeText(text, 0, field.value.length, 'end')
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

function isExact({ type = 'text', spellCheck, autoComplete }: InputProps): boolean {
  // Whoever has a blank in their password has meant it.
  if (autoComplete === 'current-password') return false
  return spellCheck === false || ['email', 'password', 'search', 'tel', 'url'].includes(type)
}

/** Handles a paste into a field: what was `meant` takes the place of what was copied. */
export function pasteAs(meant: typeof pastedText) {
  return (event: ClipboardEvent<HTMLInputElement>) => {
    const { value, selectionStart, selectionEnd } = event.currentTarget
    const copied = event.clipboardData.getData('text/plain')
    // The browser doesn't tell where the cursor stands in an e-mail address.
    const text = meant(copied, {
      before: value.slice(0, selectionStart ?? 0),
      after: value.slice(selectionEnd ?? value.length),
    })
    if (text === copied) return
    // Put in as if it were typed, so that it can be undone. For this there is no newer way.
    if (!text || document.execCommand('insertText', false, text)) event.preventDefault()
  }
}
