import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { hueTint } from '@/foundation/ui/hue-tint'

/** An event or a handler type as the backend names it. Each has its own colour, so that lists are easy to scan. */
export function HookValueBadge({ value }: { value: string }) {
  const colour = COLOURS.get(value)
  if (!colour) return <Badge variant="secondary">{value}</Badge>
  return (
    <Badge variant="outline" {...colour}>
      {value}
    </Badge>
  )
}

/** Marks a hook that the platform ships. */
export function SystemHookBadge() {
  const { t } = useTexts('hooks')
  return (
    <Badge variant="outline" title={t('form.builtinReadonly')} {...hueTint(205)}>
      {t('table.systemBadge')}
    </Badge>
  )
}

const COLOURS = new Map([
  ['session_start', hueTint(255)],
  ['user_prompt_submit', hueTint(205)],
  ['pre_tool_use', hueTint(78)],
  ['post_tool_use', hueTint(145)],
  ['stop', hueTint(25)],
  ['subagent_start', hueTint(205)],
  ['subagent_stop', hueTint(50)],
  ['http', hueTint(280)],
  ['prompt', hueTint(235)],
  ['script', hueTint(165)],
  ['command', hueTint(255, 0.3)],
])
