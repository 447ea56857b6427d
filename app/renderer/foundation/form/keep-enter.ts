import type { KeyboardEvent } from 'react'

/** For the fields of a form in which one entry follows another: Enter ends an entry there, and sends nothing. */
export function keepEnter(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault()
}
