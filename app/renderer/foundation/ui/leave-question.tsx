import { useState } from 'react'
import { lazyPart } from '@/foundation/screens/lazy-part'
import { useTexts } from '@/foundation/texts/use-texts'

const load = () => import('./confirm-dialog')
const Question = lazyPart(load, 'ConfirmDialog')

/** In time: when the question is due, the connection may be gone. */
export function loadLeaveQuestion() {
  load().catch(() => {})
}

interface LeaveQuestionProps {
  /** What would be lost, or go on unseen. */
  about: 'page' | 'saving' | 'window' | 'job' | 'draft' | 'work'
  isAsked: boolean
  onStay: () => void
  onLeave: () => void
}

const STAYS_TO_WATCH = ['saving', 'job', 'work']

export function LeaveQuestion({ about, isAsked, onStay, onLeave }: LeaveQuestionProps) {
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
      cancelLabel={t(STAYS_TO_WATCH.includes(about) ? 'unsaved.job.stay' : 'unsaved.stay')}
      variant={about === 'job' || about === 'saving' ? 'default' : 'destructive'}
      onConfirm={onLeave}
    />
  )
}
