import type { ReactNode } from 'react'

/** What is known at a glance on the left, what can be done with it on the right; below each other on a phone. */
export function SummaryBox({ children }: { children: ReactNode }) {
  return (
    <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3 rounded-lg border border-border bg-surface p-4">
      {children}
    </div>
  )
}
