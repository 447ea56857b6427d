import { createContext, use, useEffect, useEffectEvent, useId, useInsertionEffect, useRef, useState } from 'react'
import { useBlocker } from 'react-router'
import { lazyPart } from '@/foundation/screens/lazy-part'
import { useTexts } from '@/foundation/texts/use-texts'

/** The parts of the screen that hold something unsaved, and the address under which each keeps it, if any. */
const unsaved = new Map<string, string | undefined>()

/** The parts of the screen that follow something long, which goes on without them. */
const following = new Set<string>()

const isHeld = () => unsaved.size > 0 || following.size > 0

/** Whether something would be lost by going there. */
function isHeldFrom(path: string): boolean {
  const staysWithin = (address: string) => path === address || path.startsWith(`${address}/`)
  return following.size > 0 || [...unsaved.values()].some((address) => !address || !staysWithin(address))
}

/** What holds a window open: something unsaved, which it asks about, and a save under way, which it waits for. */
export interface WindowHolds {
  unsaved: Set<string>
  saving: Set<string>
}

export const WindowHoldsContext = createContext<WindowHolds | undefined>(undefined)

const loadQuestion = () => import('@/foundation/ui/confirm-dialog')
const Question = lazyPart(loadQuestion, 'ConfirmDialog')

interface UnsavedOptions {
  keptUnder?: string
  /** A window that is opened again shows what was typed. */
  outlivesWindow?: boolean
}

/**
 * Has people asked before they leave the page, reload it or close the tab while something they typed isn't saved.
 * Within a `Dialog` they are also asked before they dismiss it; its own buttons close it without a question.
 * Each part of a screen speaks for itself: `useUnsavedWarning(text !== stored)`. A screen of several addresses that keeps
 * the edits from one to the next says under which address, and nobody is asked on the way between them.
 */
export function useUnsavedWarning(isUnsaved: boolean, { keptUnder, outlivesWindow }: UnsavedOptions = {}) {
  const id = useId()
  const holds = use(WindowHoldsContext)
  const inWindow = outlivesWindow ? undefined : holds?.unsaved
  // Other effects stop while a lost connection hides the screen, which still holds what was typed.
  useInsertionEffect(() => {
    if (!isUnsaved) return
    unsaved.set(id, keptUnder)
    inWindow?.add(id)
    // In time: when the question is due, the connection may be gone.
    loadQuestion().catch(() => {})
    return () => {
      unsaved.delete(id)
      inWindow?.delete(id)
    }
  }, [id, inWindow, isUnsaved, keptUnder])

  /** For a save that leads to another page at once: what was just saved is no reason to ask. */
  return () => {
    unsaved.delete(id)
    inWindow?.delete(id)
  }
}

/** Tells people who are about to leave the page that what they started there goes on, and that they won't see its end. */
export function useFollowsJob(isRunning: boolean) {
  const id = useId()
  useInsertionEffect(() => {
    if (!isRunning) return
    following.add(id)
    loadQuestion().catch(() => {})
    return () => void following.delete(id)
  }, [id, isRunning])
}

/** While something is being saved, nothing but the saving part itself closes the window around it. */
export function useHoldWindow(isSaving: boolean) {
  const id = useId()
  const saving = use(WindowHoldsContext)?.saving
  useInsertionEffect(() => {
    if (!isSaving) return
    saving?.add(id)
    return () => void saving?.delete(id)
  }, [id, saving, isSaving])
}

/** For a page that leaves by itself once its record is gone: nothing could be saved any more. */
export function forgetUnsaved() {
  unsaved.clear()
}

/** Asks before a page is left. It stands once, around all screens, since a router holds a move for one asker only. */
export function UnsavedWarning() {
  const move = useBlocker(
    ({ currentLocation, nextLocation }) =>
      nextLocation.pathname !== currentLocation.pathname && isHeldFrom(nextLocation.pathname),
  )
  // Stays as it was asked while the question fades away.
  const [about, setAbout] = useState<'page' | 'job'>('page')
  const asked = unsaved.size > 0 ? 'page' : 'job'
  if (move.state === 'blocked' && isHeld() && about !== asked) setAbout(asked)
  // The router takes one answer to a question, which stays in view a moment longer.
  const answered = useRef<typeof move>(undefined)
  function answer(given: 'proceed' | 'reset') {
    if (answered.current === move) return
    answered.current = move
    move[given]?.()
  }
  // A save that was under way answers the question by itself. The end of a job is worth staying for.
  const answerWhenDone = useEffectEvent(() => isHeld() || answer(about === 'job' ? 'reset' : 'proceed'))
  useEffect(() => {
    if (move.state !== 'blocked') return
    const timer = setInterval(() => answerWhenDone(), 100)
    return () => clearInterval(timer)
  }, [move])
  useEffect(() => {
    const hold = (event: BeforeUnloadEvent) => isHeld() && event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => window.removeEventListener('beforeunload', hold)
  }, [])

  return (
    <UnsavedQuestion
      about={about}
      isAsked={move.state === 'blocked'}
      onStay={() => answer('reset')}
      onLeave={() => answer('proceed')}
    />
  )
}

interface UnsavedQuestionProps {
  about: 'page' | 'window' | 'job'
  isAsked: boolean
  onStay: () => void
  onLeave: () => void
}

export function UnsavedQuestion({ about, isAsked, onStay, onLeave }: UnsavedQuestionProps) {
  const { t } = useTexts('common')
  // Kept after the first question, so that it can also fade away.
  const [wasAsked, setWasAsked] = useState(false)
  if (isAsked && !wasAsked) setWasAsked(true)
  if (!wasAsked) return null
  return (
    <Question
      open={isAsked}
      onOpenChange={onStay}
      title={t(`unsaved.${about}.title`)}
      description={t(`unsaved.${about}.description`)}
      confirmLabel={t(`unsaved.${about}.leave`)}
      cancelLabel={about === 'job' ? t('unsaved.job.stay') : t('unsaved.stay')}
      variant={about === 'job' ? 'default' : 'destructive'}
      onConfirm={onLeave}
    />
  )
}
