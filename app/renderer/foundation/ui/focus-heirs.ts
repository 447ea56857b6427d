import { type Ref, type RefCallback, useLayoutEffect, useState } from 'react'
import { focusQuietly } from '@/foundation/hooks/use-field-visit'

/** What takes the focus once an element is gone: for a row the next one, for a window what opened it. */
const heirs = new WeakMap<Element, Element>()
const rows = new WeakSet<Element>()

/**
 * A ref for the rows of a list, or its cards. When one that has the focus goes away, the next gets it, else the heading
 * of the list. The same holds for a window that was opened from the row.
 */
export function handFocusOn(row: HTMLElement | null) {
  if (!row) return
  const item = row.closest('li, tr') ?? row
  rows.add(item)
  return () => {
    // The page still holds the row here.
    let next = item.nextElementSibling
    while (next && !rows.has(next)) next = next.nextElementSibling
    const heir = next ?? headingOf(item)
    if (heir) heirs.set(item, heir)
    if (item.contains(document.activeElement)) queueMicrotask(() => item.isConnected || giveFocus(item))
  }
}

/** A ref for a button: when it goes, such as "Archive" once that is done, its row or part of the page follows. */
export function handFocusUp(button: HTMLElement | null) {
  if (!button) return
  return () => {
    if (button.parentElement) heirs.set(button, button.parentElement)
    // What is around it may go with it.
    if (button === document.activeElement)
      for (let part = button.parentElement; part?.parentElement; part = part.parentElement)
        if (!heirs.has(part)) heirs.set(part, part.parentElement)
    if (button === document.activeElement) queueMicrotask(() => button.isConnected || giveFocus(button))
  }
}

/** A ref for a window or a menu, which gives the focus back to what had it before anything in the window was drawn. */
export function useFocusReturn<Kind extends HTMLElement>(ref?: Ref<Kind>): RefCallback<Kind> {
  const [opener] = useState(() => (isNowhere() && formerOpener) || document.activeElement)
  return bothRefs(handFocusBackTo(opener), ref)
}

/** Fields that are disabled while they are saved lose the focus. After that it returns to the one that had it. */
export function useFocusAfterSave(isSaving: boolean) {
  useLayoutEffect(() => {
    if (!isSaving) return
    // The browser takes it only with the next frame.
    const field = document.activeElement
    return () => queueMicrotask(() => field instanceof HTMLElement && isNowhere() && focusQuietly(field))
  }, [isSaving])
}

/** A window takes the focus that something in it has lost. */
export const isNowhere = () => !document.activeElement || document.activeElement.matches('body, [data-window]')

/** While a layer goes: a window that takes the place of another, such as one that loaded, was opened from there too. */
let formerOpener: Element | null = null

function handFocusBackTo(opener: Element | null) {
  return (layer: HTMLElement | null) => {
    if (!layer) return
    if (opener) heirs.set(layer, opener)
    // It may go while the window is open.
    if (opener?.parentElement && !heirs.has(opener)) heirs.set(opener, opener.parentElement)
    return () => {
      formerOpener = opener
      queueMicrotask(() => {
        formerOpener = null
        if (!layer.isConnected) giveFocus(triggerOf(layer) ?? opener)
      })
    }
  }
}

/** A menu is named by its button, which may have been drawn anew since. */
function triggerOf(layer: HTMLElement) {
  return document.getElementById(layer.getAttribute('aria-labelledby') ?? '')
}

/** Unless something else has the focus by now. */
function giveFocus(wanted: Element | null) {
  if (document.activeElement !== document.body) return
  for (let place = wanted; place; place = (!place.isConnected && heirs.get(place)) || place.parentElement)
    if (place.isConnected && takesFocus(place)) return
  const place = [...document.querySelectorAll<HTMLElement>('main, [data-window][data-open]')].at(-1)
  place?.focus({ preventScroll: true })
}

const HEADING = 'h1, h2, h3, h4'
/** What says its name when it gets the focus. */
const PART = `${HEADING}, :is(section, aside, form, [role=group], [role=tabpanel]):is([aria-label], [aria-labelledby])`

function takesFocus(place: Element): boolean {
  const isRow = rows.has(place)
  const opens = isRow && place.querySelector('a[href], [data-opens-row]')
  const target = opens || place
  if (!(target instanceof HTMLElement)) return false
  return target === place && (isRow || place.matches(PART)) ? focusOn(target) : canFocus(target)
}

/** Also on what is no control, such as a heading. */
export function focusOn(place: HTMLElement): boolean {
  if (!place.hasAttribute('tabindex') && place.tabIndex < 0) {
    place.tabIndex = -1
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
  }
  return canFocus(place)
}

function canFocus(place: HTMLElement): boolean {
  focusQuietly(place)
  return document.activeElement === place
}

/** The last one above the list, within the smallest part of the page that has any. */
function headingOf(item: Element): Element | undefined {
  const list = item.parentElement
  for (let part = list?.parentElement; part; part = part.parentElement) {
    const above = [...part.querySelectorAll(HEADING)].filter(
      (heading) => heading.compareDocumentPosition(item) & Node.DOCUMENT_POSITION_FOLLOWING && !list?.contains(heading),
    )
    if (above.length) return above.at(-1)
  }
}

/** For an element that two want to know of. */
export function bothRefs<Kind extends HTMLElement>(one: Ref<Kind>, other: Ref<Kind> | undefined) {
  return (element: Kind | null) => {
    const ends = [follow(one, element), follow(other, element)]
    return () => {
      for (const end of ends) end?.()
    }
  }
}

function follow<Kind>(ref: Ref<Kind> | undefined, element: Kind | null) {
  if (typeof ref === 'function') return ref(element) ?? (() => void ref(null))
  if (!ref) return
  ref.current = element
  return () => {
    ref.current = null
  }
}
