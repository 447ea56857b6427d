import { useEffect, useRef } from 'react'
import { announce } from './announcer'

/**
 * Announces a text to screen readers whenever it changes. With `cause`, such as the current filter, it is announced
 * when that changes, even if the text stays the same. The first text isn't announced. `undefined` means that the text
 * isn't known yet.
 */
export function useAnnounced(text: string | undefined, cause = text) {
  const last = useRef<{ cause: string | undefined }>(undefined)
  useEffect(() => {
    if (text === undefined || last.current?.cause === cause) return
    if (text && last.current) announce(text)
    last.current = { cause }
  }, [text, cause])
}

/**
 * Announces each new entry of a list to screen readers, such as an incoming request. The entries of the first loaded
 * list aren't announced.
 */
export function useAnnouncedNew(entries: { id: string; text: string }[] | undefined) {
  const known = useRef<Set<string>>(undefined)
  useEffect(() => {
    if (!entries) return
    for (const { id, text } of entries) {
      if (known.current && !known.current.has(id)) announce(text)
    }
    known.current = new Set([...(known.current ?? []), ...entries.map(({ id }) => id)])
  }, [entries])
}
