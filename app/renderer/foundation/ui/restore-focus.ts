import { type Ref, type RefCallback, useLayoutEffect, useState } from 'react'
import { focusWithoutOpening } from '@/foundation/hooks/use-field-focus'

/** The element that gets the focus after another one was removed: for a row the next row, for a dialog its opener. */
const heirs = new WeakMap<Element, Element>()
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
    const heir = next ?? headingOf(item)
    if (heir) heirs.set(item, heir)
    if (item.contains(document.activeElement)) queueMicrotask(() => item.isConnected || giveFocus(item))
  }
}

/**
 * A ref for buttons. If a button with the focus disappears, such as "Archive" after archiving, the row or section
 * around it gets the focus.
 */
export function passFocusToParent(button: HTMLElement | null) {
  if (!button) return
  return () => {
    if (button.parentElement) heirs.set(button, button.parentElement)
    // The elements around it may be removed too.
    if (button === document.activeElement)
      for (let part = button.parentElement; part?.parentElement; part = part.parentElement)
        if (!heirs.has(part)) heirs.set(part, part.parentElement)
    if (button === document.activeElement) queueMicrotask(() => button.isConnected || giveFocus(button))
  }
}

/**
 * A ref for dialogs and menus. When they close, the focus returns to the element that had it before they were rendered.
 */
export function useRestoreFocus<Kind extends HTMLElement>(ref?: Ref<Kind>): RefCallback<Kind> {
  const [opener] = useState(() => (isFocusLost() && previousOpener) || document.activeElement)
  return mergeRefs(handFocusBackTo(opener), ref)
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
export const isFocusLost = () => !document.activeElement || document.activeElement.matches('body, [data-window]')

/**
 * Set while a dialog or menu is being removed. A dialog that replaces it at that moment, such as one whose code has
 * loaded, returns the focus to the same element.
 */
let previousOpener: Element | null = null

function handFocusBackTo(opener: Element | null) {
  return (layer: HTMLElement | null) => {
    if (!layer) return
    if (opener) heirs.set(layer, opener)
    // The opener may be removed while the dialog is open.
    if (opener?.parentElement && !heirs.has(opener)) heirs.set(opener, opener.parentElement)
    return () => {
      previousOpener = opener
      queueMicrotask(() => {
        previousOpener = null
        if (!layer.isConnected) giveFocus(triggerOf(layer) ?? opener)
      })
    }
  }
}

/** A menu is labelled by its trigger, which may have been remounted since it opened. */
function triggerOf(layer: HTMLElement) {
  return document.getElementById(layer.getAttribute('aria-labelledby') ?? '')
}

/** Does nothing if another element has the focus by now. */
function giveFocus(wanted: Element | null) {
  if (document.activeElement !== document.body) return
  for (let place = wanted; place; place = (!place.isConnected && heirs.get(place)) || place.parentElement)
    if (place.isConnected && takesFocus(place)) return
  const place = [...document.querySelectorAll<HTMLElement>('main, [data-window][data-open]')].at(-1)
  place?.focus({ preventScroll: true })
}

const HEADING = 'h1, h2, h3, h4'
/** Elements whose name screen readers announce on focus. */
const PART = `${HEADING}, :is(section, aside, form, [role=group], [role=tabpanel]):is([aria-label], [aria-labelledby])`

function takesFocus(place: Element): boolean {
  const isRow = rows.has(place)
  const opens = isRow && place.querySelector('a[href], [data-opens-row]')
  const target = opens || place
  if (!(target instanceof HTMLElement)) return false
  return target === place && (isRow || place.matches(PART)) ? focusOn(target) : canFocus(target)
}

/** Focuses an element even if it isn't focusable by default, such as a heading. */
export function focusOn(place: HTMLElement): boolean {
  if (!place.hasAttribute('tabindex') && place.tabIndex < 0) {
    place.tabIndex = -1
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
  }
  return canFocus(place)
}

function canFocus(place: HTMLElement): boolean {
  focusWithoutOpening(place)
  return document.activeElement === place
}

/** Returns the last heading above the list, in the smallest section that has one. */
function headingOf(item: Element): Element | undefined {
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
