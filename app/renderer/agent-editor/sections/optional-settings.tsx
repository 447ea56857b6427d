import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { Switch } from '@/foundation/ui/switch'

interface OptionalSettingsProps {
  title: string
  description: string
  enabled: boolean
  onToggle: (enabled: boolean) => void
  layout?: 'open'
  children: ReactNode
}

/** A group of an agent's settings that can be switched off. The system's defaults are then used. */
export function OptionalSettings({ title, description, enabled, onToggle, layout, children }: OptionalSettingsProps) {
  const { t } = useTexts('agents')
  return (
    <SettingsSection
      title={title}
      description={description}
      action={<Switch checked={enabled} onCheckedChange={onToggle} aria-label={title} className="mt-1" />}
      layout={enabled ? layout : 'open'}
    >
      {enabled ? children : <p className="text-muted-foreground text-sm">{t('config.usingGlobalDefaults')}</p>}
    </SettingsSection>
  )
}
