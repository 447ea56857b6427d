import type { ReactNode } from 'react'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { RequiredMark } from '@/foundation/ui/label'

interface StoredFieldProps {
  label: string
  required?: boolean
  hint?: string
  className?: string
  children: ReactNode
}

/** A field in read mode. */
export function StoredField({ label, required, hint, className, children }: StoredFieldProps) {
  return (
    <div className={cn('flex min-w-0 flex-col gap-1', className)}>
      <span className="text-muted-foreground text-xs">
        {label}
        {required && <RequiredMark />}
      </span>
      <div className="wrap-anywhere min-w-0 text-sm">{children}</div>
      {hint && <span className="text-muted-foreground text-xs">{hint}</span>}
    </div>
  )
}

interface StoredTextProps extends Omit<StoredFieldProps, 'children'> {
  text: string
  /** Shown when there is no text. */
  empty: string
}

export function StoredText({ text, empty, ...field }: StoredTextProps) {
  return (
    <StoredField {...field}>
      {text ? <span className="whitespace-pre-wrap">{text}</span> : <Nothing>{empty}</Nothing>}
    </StoredField>
  )
}

interface StoredListProps extends Omit<StoredTextProps, 'text'> {
  entries: string[]
  icon?: ReactNode
}

export function StoredList({ entries, empty, icon, ...field }: StoredListProps) {
  return (
    <StoredField {...field}>
      {entries.length > 0 ? (
        <span className="flex flex-wrap gap-1">
          {[...new Set(entries)].map((entry) => (
            <Badge key={entry} variant="outline">
              {icon}
              <span className="truncate">{entry}</span>
            </Badge>
          ))}
        </span>
      ) : (
        <Nothing>{empty}</Nothing>
      )}
    </StoredField>
  )
}

function Nothing({ children }: { children: string }) {
  return <span className="text-muted-foreground">{children}</span>
}
