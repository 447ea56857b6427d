import type { ComponentType } from 'react'
import { create } from 'zustand'
import { onSessionChange } from '@/foundation/session/on-session-change'

/** Shows what was created lately, and tells when the person has found it there. */
export type Lookup<Result> = ComponentType<{ onFound: (found: Result) => void }>

type Answer<Result> = 'no' | 'again' | { found: Result }

interface Repetition {
  /** A change that was sent, or a long operation that was started. */
  about: 'change' | 'job'
  Lookup?: Lookup<unknown>
  answer: (answer: Answer<unknown>) => void
}

/** What `RepetitionQuestion` asks. It stays while the window fades away. */
export const useRepetition = create<{ asked?: Repetition; isOpen: boolean }>(() => ({ isOpen: false }))

onSessionChange(() => useRepetition.getState().asked?.answer('no'))

/** Has a person decide whether to do it once more, since nobody knows what has become of the last try. */
export function askToRepeat<Result>(about: Repetition['about'], lookup?: Lookup<Result>): Promise<Answer<Result>> {
  return new Promise((resolve) => {
    const answer = (given: Answer<unknown>) => {
      useRepetition.setState({ isOpen: false })
      resolve(given as Answer<Result>)
    }
    useRepetition.setState({ isOpen: true, asked: { about, Lookup: lookup as Lookup<unknown>, answer } })
  })
}
