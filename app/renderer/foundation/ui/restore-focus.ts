import { type Ref, type RefCallback, useLayoutEffect, useState } from 'react'
import { focusWithoutOpening } from '@/foundation/hooks/use-field-focus'

/** The element that gets the focus after another one was removed: for a row the next row, for a dialog its opener. */
const successors = new WeakMap<Element, Element>()
const rows = new WeakSet<Element>()

/**
 * A ref for list rows and cards. If a row with the focus is removed, the next row gets the focus, or the heading of the
 * list if there is none. The same applies to a dialog that was opened from the removed row.
 */
export function passFocusToNextRow(row: HTMLElement | null) {
  if (!row) return
  const item = row.closest('li, tr') ?? row
  rows.add(item)
  return () => {
    // React calls this before it removes the row from the DOM.
    let next = item.nextElementSibling
    while (next && !rows.has(next)) next = next.nextElementSibling
    const successor = next ?? headingAbove(item)
    if (successor) successors.set(item, successor)
    if (item.contains(document.activeElement)) queueMicrotask(() => item.isConnected || moveFocusTo(item))
  }
}

/**
 * A ref for buttons. If a button with the focus disappears, such as "Archive" after archiving, the row or section
 * around it gets the focus.
 */
export function passFocusToParent(button: HTMLElement | null) {
  if (!button) return
  return () => {
    if (button.parentElement) successors.set(button, button.parentElement)
    if (button !== document.activeElement) return
    // The elements around it may be removed too.
    for (let part = button.parentElement; part?.parentElement; part = part.parentElement)
      if (!successors.has(part)) successors.set(part, part.parentElement)
    queueMicrotask(() => button.isConnected || moveFocusTo(button))
  }
}

/**
 * A ref for dialogs and menus. When they close, the focus returns to the element that had it before they were rendered.
 * So the component that calls it must only be mounted while the dialog or menu is open.
 */
export function useRestoreFocus<Kind extends HTMLElement>(ref?: Ref<Kind>): RefCallback<Kind> {
  const [opener] = useState(() => (isFocusLost() && previousOpener) || document.activeElement)
  return mergeRefs(restoreFocusTo(opener), ref)
}

/** Restores the focus after saving. Fields that are disabled while saving lose it. */
export function useRestoreFocusAfterSave(isSaving: boolean) {
  useLayoutEffect(() => {
    if (!isSaving) return
    // Still the disabled field: the browser removes its focus only in the next frame.
    const field = document.activeElement
    return () => queueMicrotask(() => field instanceof HTMLElement && isFocusLost() && focusWithoutOpening(field))
  }, [isSaving])
}

/** Whether the focus is lost. It is then on the body, or on the dialog around the removed element. */
export const isFocusLost = () => !document.activeElement || document.activeElement.matches('body, [data-dialog]')

/**
 * Set while a dialog or menu is being removed. A dialog that replaces it at that moment, such as one whose code has
 * loaded, returns the focus to the same element.
 */
let previousOpener: Element | null = null

function restoreFocusTo(opener: Element | null) {
  return (popup: HTMLElement | null) => {
    if (!popup) return
    if (opener) successors.set(popup, opener)
    // The opener may be removed while the dialog is open.
    if (opener?.parentElement && !successors.has(opener)) successors.set(opener, opener.parentElement)
    return () => {
      previousOpener = opener
      queueMicrotask(() => {
        previousOpener = null
        if (!popup.isConnected) moveFocusTo(triggerOf(popup) ?? opener)
      })
    }
  }
}

/** A menu is labelled by its trigger, which may have been remounted since it opened. */
function triggerOf(popup: HTMLElement) {
  return document.getElementById(popup.getAttribute('aria-labelledby') ?? '')
}

/**
 * Focuses the element or, if it was removed or can't have the focus, its successor or the closest suitable element
 * around it. Does nothing if another element has the focus by now.
 */
function moveFocusTo(wanted: Element | null) {
  if (document.activeElement !== document.body) return
  for (let next = wanted; next; next = (!next.isConnected && successors.get(next)) || next.parentElement)
    if (next.isConnected && tryFocus(next)) return
  const container = [...document.querySelectorAll<HTMLElement>('main, [data-dialog][data-open]')].at(-1)
  container?.focus({ preventScroll: true })
}

const HEADING = 'h1, h2, h3, h4'
/** Elements whose name screen readers announce on focus. */
const LANDMARK = `${HEADING}, :is(section, aside, form, [role=group], [role=tabpanel]):is([aria-label], [aria-labelledby])`

function tryFocus(element: Element): boolean {
  const isRow = rows.has(element)
  const link = isRow && element.querySelector<HTMLElement>('a[href], [data-opens-row]')
  if (link) return focusIfPossible(link)
  if (!(element instanceof HTMLElement)) return false
  return isRow || element.matches(LANDMARK) ? focusOn(element) : focusIfPossible(element)
}

/** Focuses an element even if it isn't focusable by default, such as a heading. */
export function focusOn(element: HTMLElement): boolean {
  if (!element.hasAttribute('tabindex') && element.tabIndex < 0) {
    element.tabIndex = -1
    element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true })
  }
  return focusIfPossible(element)
}

function focusIfPossible(element: HTMLElement): boolean {
  focusWithoutOpening(element)
  return document.activeElement === element
}

/** Returns the last heading above the list, in the smallest section that has one. */
function headingAbove(item: Element): Element | undefined {
  const list = item.parentElement
  for (let part = list?.parentElement; part; part = part.parentElement) {
    const above = [...part.querySelectorAll(HEADING)].filter(
      (heading) => heading.compareDocumentPosition(item) & Node.DOCUMENT_POSITION_FOLLOWING && !list?.contains(heading),
    )
    if (above.length) return above.at(-1)
  }
}

/** Combines two refs for the same element. */
export function mergeRefs<Kind extends HTMLElement>(one: Ref<Kind>, other: Ref<Kind> | undefined) {
  return (element: Kind | null) => {
    const ends = [attach(one, element), attach(other, element)]
    return () => {
      for (const end of ends) end?.()
    }
  }
}

function attach<Kind>(ref: Ref<Kind> | undefined, element: Kind | null) {
  if (typeof ref === 'function') return ref(element) ?? (() => void ref(null))
  if (!ref) return
  ref.current = element
  return () => {
    ref.current = null
  }
}
