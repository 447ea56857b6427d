import type { ReactNode } from 'react'

export function FormSection({ title, subtitle, children }: { title: string; subtitle?: string; children: ReactNode }) {
  return (
    <section className="flex min-w-0 flex-col gap-4 rounded-lg border border-border bg-surface p-4">
      <div>
        <h2 className="font-semibold text-base">{title}</h2>
        {subtitle && <p className="text-muted-foreground text-sm">{subtitle}</p>}
      </div>
      {children}
    </section>
  )
}

/** Arranges fields in one to three columns, depending on the screen width. */
export function FieldGrid({ children }: { children: ReactNode }) {
  return <div className="grid items-start gap-x-4 gap-y-3.5 sm:grid-cols-2 xl:grid-cols-3">{children}</div>
}
