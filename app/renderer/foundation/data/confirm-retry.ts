import { create } from 'zustand'
import { onSessionChange } from '@/foundation/session/on-session-change'

interface RetryPrompt {
  /** A request that changes data, or a long-running job. */
  about: 'change' | 'job'
  answer: (isConfirmed: boolean) => void
}

/** The state of `RetryDialog`. `asked` is kept while the dialog fades out. */
export const useRetryPrompt = create<{ prompt?: RetryPrompt; isOpen: boolean }>(() => ({ isOpen: false }))

onSessionChange(() => useRetryPrompt.getState().prompt?.answer(false))

/**
 * Asks the user whether to repeat a request whose response was lost. It may have succeeded, and repeating it could
 * create a duplicate.
 */
export function confirmRetry(about: RetryPrompt['about']): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (isConfirmed: boolean) => {
      useRetryPrompt.setState({ isOpen: false })
      resolve(isConfirmed)
    }
    useRetryPrompt.setState({ isOpen: true, prompt: { about, answer } })
  })
}
