import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'

interface TruncatedListNoticeProps {
  /** The number of listed rows. */
  count: number
  /** The maximum number of rows that was requested. */
  limit: number
  /** The total number of rows, if it is known. */
  total?: number
  /** Tells how to find the other rows. */
  children?: ReactNode
}

/** A notice below a list that may be incomplete. It renders nothing if all rows are listed. */
export function TruncatedListNotice({ count, limit, total = 0, children }: TruncatedListNoticeProps) {
  const { t } = useTexts('common')
  if (count < limit || count === total) return null
  return (
    <p className="text-muted-foreground text-sm tabular-nums">
      {total > count ? t('part.ofAll', { count, total }) : t('part.first', { count })} {children}
    </p>
  )
}
