import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'

interface PartNoteProps {
  /** How many are listed. */
  count: number
  /** How many were asked for. */
  most: number
  /** How many there are, where that is known. */
  total?: number
  /** How to come to the others. */
  children?: ReactNode
}

/** Stands under a list that ends after its first part, so that nobody takes it for the whole. */
export function PartNote({ count, most, total = 0, children }: PartNoteProps) {
  const { t } = useTexts('common')
  if (count < most || count === total) return null
  return (
    <p className="text-muted-foreground text-sm tabular-nums">
      {total > count ? t('part.ofAll', { count, total }) : t('part.first', { count })} {children}
    </p>
  )
}
