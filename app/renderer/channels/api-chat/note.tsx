import type { ReactNode } from 'react'

export function Note({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="flex flex-col gap-0.5 text-sm">
      <span className="font-medium">{title}</span>
      <div className="wrap-anywhere text-muted-foreground text-xs">{children}</div>
    </div>
  )
}
