import { focusQuietly } from '@/foundation/hooks/use-field-visit'

/**
 * After a refused save the first message may lie outside the visible part, or within a closed disclosure. Settings, which
 * have no element of their own, stand in the window in front.
 */
export function leadToProblem(formId: string) {
  const windows = document.querySelectorAll<HTMLElement>('body, [role=dialog]')
  const place = document.querySelector<HTMLElement>(`[data-form="${formId}"]`) ?? windows[windows.length - 1]
  const message = place?.querySelector('[data-problem]')
  for (let fold = message?.closest('details'); fold; fold = fold.parentElement?.closest('details')) fold.open = true
  message?.scrollIntoView({ block: 'center' })
  const field = place?.querySelector<HTMLElement>('[aria-invalid=true]')
  if (field) focusQuietly(field)
}
