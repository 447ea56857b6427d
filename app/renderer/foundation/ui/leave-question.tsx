import { useState } from 'react'
import { importCode } from '@/foundation/connection/load-code'
import { lazyPart } from '@/foundation/screens/lazy-part'
import { useTexts } from '@/foundation/texts/use-texts'

const load = () => import('./confirm-dialog')
const Question = lazyPart(load, 'ConfirmDialog')

/** In time: when the question is due, the connection may be gone. */
export function loadLeaveQuestion() {
  importCode(load).catch(() => {})
}

interface LeaveQuestionProps {
  /** What would be lost, or go on unseen. */
  about: 'page' | 'saving' | 'window' | 'job' | 'draft' | 'work' | 'role'
  isAsked: boolean
  onStay: () => void
  onLeave: () => void
}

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
      cancelLabel={t(`unsaved.${about}.stay`)}
      variant={about === 'job' || about === 'saving' ? 'default' : 'destructive'}
      onConfirm={onLeave}
    />
  )
}
