import { focusWithoutOpening } from '@/foundation/hooks/use-field-focus'

/**
 * Scrolls to the first error message, expands the sections around it, and focuses the first invalid field. Settings
 * that aren't within a `Form` are found in the topmost dialog or, without one, on the page.
 */
export function focusFirstError(formId: string) {
  const containers = document.querySelectorAll<HTMLElement>('body, [role=dialog]')
  const container = document.querySelector<HTMLElement>(`[data-form="${formId}"]`) ?? containers[containers.length - 1]
  const message = container?.querySelector('[data-error]')
  for (let details = message?.closest('details'); details; details = details.parentElement?.closest('details'))
    details.open = true
  message?.scrollIntoView({ block: 'center' })
  const field = container?.querySelector<HTMLElement>('[aria-invalid=true]')
  if (field) focusWithoutOpening(field)
}
