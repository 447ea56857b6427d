import { create } from 'zustand'
import { onSessionChange } from '@/foundation/session/on-session-change'

type Answer = 'no' | 'again'

interface Repetition {
  /** A request that changes data, or a long-running job. */
  about: 'change' | 'job'
  answer: (answer: Answer) => void
}

/** The state of `RetryDialog`. `asked` is kept while the dialog fades out. */
export const useRepetition = create<{ asked?: Repetition; isOpen: boolean }>(() => ({ isOpen: false }))

onSessionChange(() => useRepetition.getState().asked?.answer('no'))

/**
 * Asks the user whether to repeat a request whose response was lost. It may have succeeded, and repeating it could
 * create a duplicate.
 */
export function askToRepeat(about: Repetition['about']): Promise<Answer> {
  return new Promise((resolve) => {
    const answer = (given: Answer) => {
      useRepetition.setState({ isOpen: false })
      resolve(given)
    }
    useRepetition.setState({ isOpen: true, asked: { about, answer } })
  })
}
