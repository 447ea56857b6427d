import { useState } from 'react'

/**
 * A dialog about something, such as the record to delete. What it is about stays while the closed window fades away:
 *
 *   const editing = useDialog<Order>()
 *   <Button onClick={() => editing.open(order)}>…
 *   {editing.subject && <OrderDialog key={editing.opening} {...editing.dialog} order={editing.subject} />}
 *
 * The key lets each opening begin anew; of two windows side by side each needs its own (`edit ${editing.opening}`).
 * With a `first` subject it is open from the start, for an address that leads into a dialog.
 */
export function useDialog<Subject = true>(first?: Subject) {
  const [state, setState] = useState<{ subject?: Subject; isOpen: boolean; opening: number }>({
    subject: first,
    isOpen: first !== undefined,
    opening: 0,
  })
  const close = () => setState((current) => ({ ...current, isOpen: false }))
  return {
    ...state,
    open: (subject: Subject) => setState((current) => ({ subject, isOpen: true, opening: current.opening + 1 })),
    close,
    /** For the dialog itself. */
    dialog: { open: state.isOpen, onOpenChange: (open: boolean) => open || close() },
  }
}
