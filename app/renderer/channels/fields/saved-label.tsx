import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'

/** Marks a field with a stored value that isn't shown. */
export function SavedLabel({ children }: { children: ReactNode }) {
  const { t } = useTexts('channel-fields')
  return (
    <span className="inline-flex items-center gap-1.5">
      {children}
      <Badge variant="success">
        <Check aria-hidden />
        {t('saved')}
      </Badge>
    </span>
  )
}
