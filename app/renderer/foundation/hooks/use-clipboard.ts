import { useEffect, useState } from 'react'

/** Copies texts; `copied` is true for `reset` milliseconds after one really was. Nothing is thrown. */
export function useClipboard(reset = 2000) {
  /** Counts the copies, each of which starts the time anew; 0 when none is to be told of. */
  const [told, setTold] = useState(0)

  useEffect(() => {
    if (told === 0) return
    const timer = setTimeout(() => setTold(0), reset)
    return () => clearTimeout(timer)
  }, [told, reset])

  /** Resolves with whether it was copied. */
  async function copy(text: string): Promise<boolean> {
    const done = await writeText(text)
    setTold((before) => (done ? before + 1 : 0))
    return done
  }

  return { copied: told > 0, copy }
}

async function writeText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    // No clipboard on a page without https, or refused by the user.
    return copyByCommand(text)
  }
}

function copyByCommand(text: string): boolean {
  const area = document.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText = 'position: fixed; opacity: 0'
  // Within an open dialog, since its focus trap would take the selection away from anywhere else.
  const before = document.activeElement instanceof HTMLElement ? document.activeElement : undefined
  const host = before?.closest('[role="dialog"], [role="alertdialog"]') ?? document.body
  host.append(area)
  area.select()
  try {
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    area.remove()
    before?.focus()
  }
}
