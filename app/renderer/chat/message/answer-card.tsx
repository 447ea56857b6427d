import type { ReactNode } from 'react'

/** The card around an agent's answer, whether finished or still being streamed. */
export function AnswerCard({ children }: { children: ReactNode }) {
  return (
    <div className="flex flex-col gap-3 rounded-lg border border-border bg-surface px-4 py-3 max-sm:px-3.5">
      {children}
    </div>
  )
}
