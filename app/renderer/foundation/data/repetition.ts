import { create } from 'zustand'
import { onSessionChange } from '@/foundation/session/on-session-change'

type Answer = 'no' | 'again'

interface Repetition {
  /** A change that was sent, or a long operation that was started. */
  about: 'change' | 'job'
  answer: (answer: Answer) => void
}

/** The state of `RepetitionQuestion`. `asked` remains while the dialog fades out. */
export const useRepetition = create<{ asked?: Repetition; isOpen: boolean }>(() => ({ isOpen: false }))

onSessionChange(() => useRepetition.getState().asked?.answer('no'))

/** Lets the user decide whether to send it again, since nobody knows whether the last try succeeded. */
export function askToRepeat(about: Repetition['about']): Promise<Answer> {
  return new Promise((resolve) => {
    const answer = (given: Answer) => {
      useRepetition.setState({ isOpen: false })
      resolve(given)
    }
    useRepetition.setState({ isOpen: true, asked: { about, answer } })
  })
}
