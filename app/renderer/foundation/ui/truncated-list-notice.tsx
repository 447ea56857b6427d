import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'

interface PartNoteProps {
  /** The number of listed rows. */
  count: number
  /** The maximum number of rows that was requested. */
  most: number
  /** The total number of rows, if it is known. */
  total?: number
  /** Tells how to find the other rows. */
  children?: ReactNode
}

/** A notice below a list that may be incomplete. It renders nothing if all rows are listed. */
export function TruncatedListNotice({ count, most, total = 0, children }: PartNoteProps) {
  const { t } = useTexts('common')
  if (count < most || count === total) return null
  return (
    <p className="text-muted-foreground text-sm tabular-nums">
      {total > count ? t('part.ofAll', { count, total }) : t('part.first', { count })} {children}
    </p>
  )
}
