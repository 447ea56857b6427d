import type { CSSProperties } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import './hook-value-badge.css'

/** Marks a hook that the platform ships. */
export function SystemHookBadge() {
  const { t } = useTexts('hooks')
  return (
    <Badge
      variant="outline"
      title={t('form.builtinReadonly')}
      className="hook-value"
      style={{ '--hue': 205 } as CSSProperties}
    >
      {t('table.systemBadge')}
    </Badge>
  )
}
