import {
  Brain,
  Cpu,
  Globe,
  Headset,
  type LucideIcon,
  MessageSquareText,
  ShieldCheck,
  TriangleAlert,
  Wrench,
} from 'lucide-react'
import { useId } from 'react'
import { type Texts, useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ChoiceCard } from '@/foundation/ui/choice-card'
import { cn } from '@/foundation/ui/cn'
import { Disclosure } from '@/foundation/ui/disclosure'
import { Switch } from '@/foundation/ui/switch'
import type { ToolsConfig } from './agent'
import {
  applyToolPreset,
  deriveEnabledGroups,
  detectToolPreset,
  switchToolGroups,
  TOOL_PERMISSION_CATEGORIES,
  TOOL_PERMISSION_GROUPS,
  type ToolGroupId,
  type ToolPermissionCategory,
} from './tool-permissions'

interface ToolPermissionPanelProps {
  value: ToolsConfig
  onChange: (value: ToolsConfig) => void
  heading: string
  description?: string
  /** The label of a collapsed section with the individual permissions. Without it they are always visible. */
  detailsLabel?: string
}

/** Selects the tools that an agent may use: with a preset, or with a switch for each group of tools. */
export function ToolPermissionPanel({ value, onChange, heading, description, detailsLabel }: ToolPermissionPanelProps) {
  const { t } = useTexts('agents')
  const enabled = deriveEnabledGroups(value)
  const preset = detectToolPreset(enabled, value)
  const details = (
    <div className="flex flex-col gap-3">
      <Alert tone="warning" role="note" icon={<TriangleAlert />}>
        <AlertDescription>{t('configSections.toolPolicy.warning')}</AlertDescription>
      </Alert>
      <div className="-mb-3 @3xl:mb-0 @3xl:columns-2 gap-3">
        {TOOL_PERMISSION_CATEGORIES.map((category) => (
          <CategoryCard
            key={category.id}
            category={category}
            enabled={enabled}
            onSwitch={(ids, on) => onChange(switchToolGroups(value, ids, on))}
          />
        ))}
      </div>
    </div>
  )

  return (
    <div className="@container flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
        <h4 className="font-medium text-sm">{heading}</h4>
        {preset === 'custom' && <Badge variant="info">{t('configSections.toolPolicy.customized')}</Badge>}
        {description && <p className="w-full text-muted-foreground text-sm">{description}</p>}
      </div>
      <div className="grid @lg:grid-cols-3 gap-2">
        {PRESETS.map(({ id, icon }) => (
          <ChoiceCard
            key={id}
            icon={icon}
            title={t(`configSections.toolPolicy.presets.${id}.title`)}
            description={t(`configSections.toolPolicy.presets.${id}.description`)}
            chosen={preset === id}
            onChoose={() => onChange(applyToolPreset(id, value))}
          />
        ))}
      </div>
      {detailsLabel ? <Disclosure label={detailsLabel}>{details}</Disclosure> : details}
    </div>
  )
}

const PRESETS = [
  { id: 'cskh', icon: Headset },
  { id: 'ops', icon: Wrench },
  { id: 'full', icon: ShieldCheck },
] as const

const CATEGORY_ICONS: Record<ToolPermissionCategory['id'], LucideIcon> = {
  customer: MessageSquareText,
  media: Globe,
  brain: Brain,
  system: Cpu,
}

interface CategoryCardProps {
  category: ToolPermissionCategory
  enabled: Set<ToolGroupId>
  onSwitch: (ids: ToolGroupId[], on: boolean) => void
}

function CategoryCard({ category, enabled, onSwitch }: CategoryCardProps) {
  const { t } = useTexts('agents')
  const { titleKey, descKey, itemIds, danger } = category
  const Icon = CATEGORY_ICONS[category.id]
  const count = itemIds.filter((id) => enabled.has(id)).length
  const allOn = count === itemIds.length
  const id = useId()
  return (
    <section
      aria-label={t(titleKey)}
      className={cn(
        'mb-3 break-inside-avoid rounded-lg border bg-surface',
        danger ? 'border-warning-border' : 'border-border',
      )}
    >
      <header
        className={cn(
          'flex items-start gap-2 rounded-t-lg border-b px-3 py-2',
          danger ? 'border-warning-border bg-warning-muted' : 'border-border bg-muted/60',
        )}
      >
        <Icon aria-hidden className={cn('mt-0.5 size-4 shrink-0', danger ? 'text-warning' : 'text-muted-foreground')} />
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
            <h5 id={id} className={cn('font-medium text-sm', danger && 'text-warning')}>
              {t(titleKey)}
            </h5>
            <Badge variant="outline" className="bg-surface">
              {count}/{itemIds.length}
            </Badge>
          </div>
          <p className="text-muted-foreground text-xs">{t(descKey)}</p>
        </div>
        <Button type="button" variant="ghost" size="xs" aria-describedby={id} onClick={() => onSwitch(itemIds, !allOn)}>
          {allOn ? t('configSections.toolPolicy.deselectAll') : t('configSections.toolPolicy.selectAll')}
        </Button>
      </header>
      <ul className="divide-y divide-border">
        {itemIds.map((id) => (
          <GroupRow key={id} id={id} on={enabled.has(id)} onSwitch={(on) => onSwitch([id], on)} t={t} />
        ))}
      </ul>
    </section>
  )
}

interface GroupRowProps {
  id: ToolGroupId
  on: boolean
  onSwitch: (on: boolean) => void
  t: Texts<'agents'>['t']
}

function GroupRow({ id, on, onSwitch, t }: GroupRowProps) {
  const { labelKey, descKey, danger } = TOOL_PERMISSION_GROUPS[id]
  const field = useId()
  return (
    <li className="flex items-center gap-3 px-3 py-2">
      <label htmlFor={field} className="min-w-0 flex-1 cursor-pointer">
        <span className="flex flex-wrap items-center gap-x-2 gap-y-0.5 text-sm">
          {t(labelKey)}
          {danger && (
            <Badge variant="warning">
              <TriangleAlert aria-hidden />
              {t('configSections.toolPolicy.internalOnly')}
            </Badge>
          )}
        </span>
        <span className="block text-muted-foreground text-xs">{t(descKey)}</span>
      </label>
      <Switch id={field} size="sm" checked={on} onCheckedChange={onSwitch} aria-label={t(labelKey)} />
    </li>
  )
}
