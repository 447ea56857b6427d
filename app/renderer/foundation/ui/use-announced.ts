import { useEffect, useRef } from 'react'
import { announce } from './announcer'

/**
 * Says a text whenever it changes, or its cause does, such as the filter that left so many rows. What a screen begins
 * with isn't said, nor what isn't known yet.
 */
export function useAnnounced(text: string | undefined, cause = text) {
  const last = useRef<{ cause: string | undefined }>(undefined)
  useEffect(() => {
    if (text === undefined || last.current?.cause === cause) return
    if (text && last.current) announce(text)
    last.current = { cause }
  }, [text, cause])
}

/** Says each entry that comes in, such as a request, once; not those that a list begins with, which may still load. */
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
