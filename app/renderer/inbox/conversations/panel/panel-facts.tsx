import type { ReactNode } from 'react'

/** Labels on the left, values on the right; facts without a value are left out. */
export function PanelFacts({ facts }: { facts: [label: string, value: ReactNode][] }) {
  const known = facts.filter(([, value]) => value)
  if (known.length === 0) return null
  return (
    <dl className="flex flex-col gap-1.5 text-sm">
      {known.map(([label, value]) => (
        <div key={label} className="flex items-baseline justify-between gap-3">
          <dt className="shrink-0 text-muted-foreground">{label}</dt>
          <dd className="wrap-anywhere min-w-0 text-right">{value}</dd>
        </div>
      ))}
    </dl>
  )
}
