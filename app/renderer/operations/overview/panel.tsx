import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'

interface PanelProps {
  title: string
  /** A link to the screen with all details. */
  link?: { label: string; to: string }
  children: ReactNode
}

export function Panel({ title, link, children }: PanelProps) {
  return (
    <section className="flex min-w-0 flex-col rounded-lg border border-border bg-surface">
      <div className="flex min-h-11 items-center justify-between gap-3 border-border border-b px-4">
        <h2 className="font-semibold text-base">{title}</h2>
        {link && <ArrowLink {...link} />}
      </div>
      {children}
    </section>
  )
}

export function ArrowLink({ label, to }: { label: string; to: string }) {
  return (
    <Link
      to={to}
      className="inline-flex shrink-0 items-center gap-1 text-brand text-sm hover:underline pointer-coarse:min-h-11"
    >
      {label}
      <ArrowRight aria-hidden className="size-3.5" />
    </Link>
  )
}
