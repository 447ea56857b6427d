import type { KeyboardEvent } from 'react'

/**
 * An `onKeyDown` handler that stops Enter from submitting the form. For forms with lists of inputs, where users press
 * Enter to finish an entry.
 */
export function preventEnterSubmit(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault()
}
