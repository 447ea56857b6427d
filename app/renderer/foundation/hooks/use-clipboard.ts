import { useEffect, useState } from 'react'

/** Copies text to the clipboard. `copied` is true for `reset` milliseconds after a successful copy. */
export function useClipboard(reset = 2000) {
  /** Incremented by each copy, so that every copy restarts the timer. 0 when "copied" isn't shown. */
  const [copyCount, setCopyCount] = useState(0)

  useEffect(() => {
    if (copyCount === 0) return
    const timer = setTimeout(() => setCopyCount(0), reset)
    return () => clearTimeout(timer)
  }, [copyCount, reset])

  /** Never rejects: resolves to `false` if the text couldn't be copied. */
  async function copy(text: string): Promise<boolean> {
    const isCopied = await writeText(text)
    setCopyCount((count) => (isCopied ? count + 1 : 0))
    return isCopied
  }

  return { copied: copyCount > 0, copy }
}

async function writeText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    // The clipboard API is missing on pages without HTTPS, and the user may deny it.
    return copyByCommand(text)
  }
}

function copyByCommand(text: string): boolean {
  const area = document.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText = 'position: fixed; opacity: 0'
  // Inside an open dialog the element must be part of it: the focus trap would steal the selection.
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
