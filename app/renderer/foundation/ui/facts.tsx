import type { ReactNode } from 'react'
import { Card, CardContent, CardHeader, CardTitle } from './card'
import { cn } from './cn'

export function FactsCard({ title, children }: { title: ReactNode; children: ReactNode }) {
  return (
    <Card>
      <CardHeader>
        <CardTitle>{title}</CardTitle>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">{children}</CardContent>
    </Card>
  )
}

/** A grid of `Fact`s: labels with their values below. */
export function Facts({ className, children }: { className?: string; children: ReactNode }) {
  return <dl className={cn('grid gap-x-6 gap-y-3 sm:grid-cols-2 xl:grid-cols-3', className)}>{children}</dl>
}

/** A missing or empty value is shown as "-". */
export function Fact({ label, className, children }: { label: ReactNode; className?: string; children?: ReactNode }) {
  return (
    <div className={cn('min-w-0', className)}>
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className="wrap-anywhere text-sm">{children === 0 ? 0 : children || '-'}</dd>
    </div>
  )
}
