import type { LucideIcon } from 'lucide-react'
import { IconButton } from './icon-button'
import { SEGMENT_FRAME, SEGMENT_PART } from './segmented-control'

interface ViewSwitchProps<View extends string> {
  label: string
  value: View
  onChange: (view: View) => void
  views: { view: View; icon: LucideIcon; label: string }[]
}

/** Switches between views of the same list, such as cards and rows. */
export function ViewSwitch<View extends string>({ label, value, onChange, views }: ViewSwitchProps<View>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a group of buttons, not of form fields
    <div role="group" aria-label={label} className={SEGMENT_FRAME}>
      {views.map(({ view, icon: Icon, label: name }) => (
        <IconButton
          key={view}
          label={name}
          aria-pressed={value === view}
          onClick={() => onChange(view)}
          className={SEGMENT_PART}
        >
          <Icon />
        </IconButton>
      ))}
    </div>
  )
}
