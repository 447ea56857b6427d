import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'

/**
 * Options that may come from a search on the server. Those of a previous search text are hidden, because new ones will
 * replace them, possibly just before the user clicks. The list keeps its size until then.
 */
export function AsyncOptions({ areOld, children }: { areOld: boolean; children: ReactNode }) {
  const { t } = useTexts('common')
  return (
    <>
      {areOld && (
        <p aria-hidden className="absolute appear-late px-2 py-1.5 text-muted-foreground text-sm">
          {t('loading')}
        </p>
      )}
      <div className={cn('contents', areOld && 'invisible')}>{children}</div>
    </>
  )
}
