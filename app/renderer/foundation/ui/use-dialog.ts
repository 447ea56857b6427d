import { useState } from 'react'

/**
 * The state of a dialog about a subject, such as the record to edit. The subject is kept while the dialog closes, so
 * that its content doesn't disappear during the animation:
 *
 *   const editing = useDialog<Order>()
 *   <Button onClick={() => editing.open(order)}>…
 *   {editing.subject && <OrderDialog key={editing.opening} {...editing.dialog} order={editing.subject} />}
 *
 * The key resets the dialog with each opening. Two dialogs next to each other need different keys, for example with a
 * prefix. With an `initialSubject` the dialog is open from the start, for a URL that leads to it.
 */
export function useDialog<Subject = true>(initialSubject?: Subject) {
  const [state, setState] = useState<{ subject?: Subject; isOpen: boolean; opening: number }>({
    subject: initialSubject,
    isOpen: initialSubject !== undefined,
    opening: 0,
  })
  const close = () => setState((current) => ({ ...current, isOpen: false }))
  return {
    ...state,
    open: (subject: Subject) => setState((current) => ({ subject, isOpen: true, opening: current.opening + 1 })),
    close,
    /** Props for the dialog. */
    dialog: { open: state.isOpen, onOpenChange: (open: boolean) => open || close() },
  }
}
