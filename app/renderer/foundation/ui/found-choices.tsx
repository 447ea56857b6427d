import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'

/**
 * Choices in a list that a server may search. Those that a former text has found aren't offered: others will stand in the
 * same places, under a finger that is on its way. The list keeps its size meanwhile.
 */
export function FoundChoices({ areOld, children }: { areOld: boolean; children: ReactNode }) {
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
