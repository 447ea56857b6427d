import type { CSSProperties } from 'react'
import { Badge } from '@/foundation/ui/badge'
import './hook-value-badge.css'

/** An event or a handler type as the backend writes it, in a colour of its own so that lists can be scanned. */
export function HookValueBadge({ value }: { value: string }) {
  const hue = HUES[value]
  if (hue === undefined) return <Badge variant="secondary">{value}</Badge>
  return (
    <Badge variant="outline" className="hook-value" style={{ '--hue': hue } as CSSProperties}>
      {value}
    </Badge>
  )
}

const HUES: Record<string, number> = {
  session_start: 255,
  user_prompt_submit: 205,
  pre_tool_use: 78,
  post_tool_use: 145,
  stop: 25,
  subagent_start: 205,
  subagent_stop: 50,
  http: 280,
  prompt: 235,
  script: 165,
}
