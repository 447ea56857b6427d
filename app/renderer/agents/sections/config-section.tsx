import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { Switch } from '@/foundation/ui/switch'

interface ConfigSectionProps {
  title: string
  description: string
  /** Without a switch the section always shows its fields. */
  enabled?: boolean
  onToggle?: (enabled: boolean) => void
  /** What is set here deserves a second look. */
  caution?: boolean
  /** Its fields have boxes of their own. */
  unframed?: boolean
  children: ReactNode
}

/** One group of an agent's configuration, which may be switched off in favour of the system's defaults. */
export function ConfigSection({
  title,
  description,
  enabled = true,
  onToggle,
  caution,
  unframed,
  children,
}: ConfigSectionProps) {
  const { t } = useTexts('agents')
  return (
    <section aria-label={title} className="flex flex-col gap-2.5">
      <div className="flex items-start justify-between gap-4">
        <div className="min-w-0">
          <h4 className="font-semibold text-base">{title}</h4>
          <p className="text-muted-foreground text-sm">{description}</p>
        </div>
        {onToggle && <Switch checked={enabled} onCheckedChange={onToggle} aria-label={title} className="mt-1" />}
      </div>
      {enabled ? (
        <div
          className={cn(
            '@container flex flex-col',
            unframed ? 'gap-2' : 'gap-4 rounded-lg border border-border bg-surface p-4',
            caution && 'border-warning-border',
          )}
        >
          {children}
        </div>
      ) : (
        <p className="text-muted-foreground text-sm italic">{t('config.usingGlobalDefaults')}</p>
      )}
    </section>
  )
}

/** Fields side by side, as many as the box has room for. */
export function FieldGrid({ children }: { children: ReactNode }) {
  return <div className="grid @lg:grid-cols-2 @3xl:grid-cols-3 gap-x-4 gap-y-3.5">{children}</div>
}
