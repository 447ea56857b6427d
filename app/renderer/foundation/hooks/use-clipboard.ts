import { useEffect, useRef, useState } from 'react'

/** Copies texts; `copied` is true for `reset` milliseconds after one really was. Nothing is thrown. */
export function useClipboard(reset = 2000) {
  const [copied, setCopied] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  useEffect(() => () => clearTimeout(timer.current), [])

  async function copy(text: string): Promise<void> {
    const done = await writeText(text)
    clearTimeout(timer.current)
    setCopied(done)
    if (done) timer.current = setTimeout(() => setCopied(false), reset)
  }

  return { copied, copy }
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
