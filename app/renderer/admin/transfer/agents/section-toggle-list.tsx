import { Fragment, useId } from 'react'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { Switch } from '@/foundation/ui/switch'
import type { ExportSection } from './export-sections'

interface SectionToggleListProps {
  sections: ExportSection[]
  /** In the order in which the user selected them. */
  selected: Set<string>
  onChange: (selected: Set<string>) => void
}

export function SectionToggleList({ sections, selected, onChange }: SectionToggleListProps) {
  function toggle(id: string) {
    const next = new Set(selected)
    if (!next.delete(id)) next.add(id)
    onChange(next)
  }

  return (
    <ul className="divide-y divide-border rounded-lg border border-border bg-surface">
      {sections.map((section) => (
        <Fragment key={section.id}>
          <SectionRow section={section} isOn={selected.has(section.id)} onToggle={toggle} />
          {selected.has(section.id) &&
            section.children?.map((kind) => (
              <SectionRow key={kind.id} section={kind} isOn={selected.has(kind.id)} isKind onToggle={toggle} />
            ))}
        </Fragment>
      ))}
    </ul>
  )
}

interface SectionRowProps {
  section: ExportSection
  isOn: boolean
  isKind?: boolean
  onToggle: (id: string) => void
}

function SectionRow({ section, isOn, isKind, onToggle }: SectionRowProps) {
  const { t, language } = useTexts('import-export')
  const switchId = useId()
  const { id, labelKey, required = false, count = 0, countLabel } = section
  return (
    <li className={cn('flex min-h-11 items-center gap-2 px-4 py-1.5 text-sm', isKind && 'pl-9')}>
      <label htmlFor={switchId} className={cn('min-w-0', required && 'font-medium')}>
        {t(labelKey)}
      </label>
      {required && <Badge variant="secondary">required</Badge>}
      {count > 0 && (
        <span className="text-muted-foreground text-xs tabular-nums">
          {countLabel ?? formatNumber(count, language)}
        </span>
      )}
      <Switch
        id={switchId}
        size="sm"
        className="ml-auto"
        disabled={required}
        checked={required || isOn}
        onCheckedChange={() => onToggle(id)}
      />
    </li>
  )
}
