import type { CSSProperties } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import './hook-value-badge.css'

/** An event or a handler type as the backend writes it, in a colour of its own so that lists can be scanned. */
export function HookValueBadge({ value }: { value: string }) {
  const colour = COLOURS.get(value)
  if (!colour) return <Badge variant="secondary">{value}</Badge>
  return (
    <Badge variant="outline" className="hook-value" style={colour}>
      {value}
    </Badge>
  )
}

/** Marks a hook that the platform ships. */
export function SystemHookBadge() {
  const { t } = useTexts('hooks')
  return (
    <Badge variant="outline" title={t('form.builtinReadonly')} className="hook-value" style={colourOf(205)}>
      {t('table.systemBadge')}
    </Badge>
  )
}

const COLOURS = new Map([
  ['session_start', colourOf(255)],
  ['user_prompt_submit', colourOf(205)],
  ['pre_tool_use', colourOf(78)],
  ['post_tool_use', colourOf(145)],
  ['stop', colourOf(25)],
  ['subagent_start', colourOf(205)],
  ['subagent_stop', colourOf(50)],
  ['http', colourOf(280)],
  ['prompt', colourOf(235)],
  ['script', colourOf(165)],
  ['command', colourOf(255, 0.3)],
])

function colourOf(hue: number, strength = 1) {
  return { '--hue': hue, '--strength': strength } as CSSProperties
}
