import { lazy, Suspense, useEffect, useId, useInsertionEffect, useState } from 'react'
import { useBlocker } from 'react-router'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'

/** The parts of the screen that hold something unsaved. */
const unsaved = new Set<string>()

const loadQuestion = () => import('@/foundation/ui/confirm-dialog')
const Question = lazy(async () => ({ default: (await loadQuestion()).ConfirmDialog }))

/**
 * Has people asked before they leave the page, reload it or close the tab while something they typed isn't saved.
 * Each part of a screen speaks for itself: `useUnsavedWarning(text !== stored)`.
 */
export function useUnsavedWarning(isUnsaved: boolean) {
  const id = useId()
  // Other effects stop while a lost connection hides the screen, which still holds what was typed.
  useInsertionEffect(() => {
    if (!isUnsaved) return
    unsaved.add(id)
    // In time: when the question is due, the connection may be gone.
    loadQuestion().catch(() => {})
    return () => {
      unsaved.delete(id)
    }
  }, [id, isUnsaved])
}

/** For a page that leaves by itself once its record is gone: nothing could be saved any more. */
export function forgetUnsaved() {
  unsaved.clear()
}

/** The question itself. It stands once, around all screens, since a router holds a move for one asker only. */
export function UnsavedWarning() {
  const { t } = useTexts('common')
  const move = useBlocker(
    ({ currentLocation, nextLocation }) => unsaved.size > 0 && nextLocation.pathname !== currentLocation.pathname,
  )
  // Kept after the first question, so that it can also fade away.
  const [wasAsked, setWasAsked] = useState(false)
  if (move.state === 'blocked' && !wasAsked) setWasAsked(true)
  useEffect(() => {
    if (move.state !== 'blocked') return
    // A save that was under way answers the question by itself.
    const timer = setInterval(() => unsaved.size === 0 && move.proceed(), 100)
    return () => clearInterval(timer)
  }, [move])
  useEffect(() => {
    const hold = (event: BeforeUnloadEvent) => unsaved.size > 0 && event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => window.removeEventListener('beforeunload', hold)
  }, [])

  return (
    <ErrorBoundary>
      <Suspense>
        {wasAsked && (
          <Question
            open={move.state === 'blocked'}
            onOpenChange={() => move.reset?.()}
            title={t('unsaved.title')}
            description={t('unsaved.description')}
            confirmLabel={t('unsaved.leave')}
            variant="destructive"
            onConfirm={() => move.proceed?.()}
          />
        )}
      </Suspense>
    </ErrorBoundary>
  )
}
