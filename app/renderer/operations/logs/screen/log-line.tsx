import { memo } from 'react'
import type { LocalTimeFormat } from '@/foundation/hooks/use-local-time'
import { TONE_TEXT_CLASSES } from '@/foundation/ui/tone'
import { type LogEntry, textOfValue } from '../log-entry'

const LEVEL_CLASSES: Record<string, string> = {
  error: TONE_TEXT_CLASSES.danger,
  warn: TONE_TEXT_CLASSES.warning,
  info: TONE_TEXT_CLASSES.info,
  debug: 'text-muted-foreground',
}

interface LogLineProps {
  entry: LogEntry
  localTime: LocalTimeFormat
}

/** Memoized, because new lines arrive ten times per second while hundreds of others don't change. */
export const LogLine = memo(function LogLine({ entry, localTime }: LogLineProps) {
  const { timestamp, level, source, message, attrs } = entry
  const values = Object.entries(attrs ?? {}).map(([key, value]) => ` ${key}=${textOfValue(value)}`)
  return (
    <div className="wrap-anywhere whitespace-pre-wrap">
      <span className="text-muted-foreground">{`${localTime(timestamp, 'timeOfDay') || timestamp} `}</span>
      <span className={LEVEL_CLASSES[level ?? '']}>{`[${(level || 'log').toUpperCase()}] `}</span>
      {source && <span className="text-brand">{`[${source}] `}</span>}
      {message}
      {values.length > 0 && <span className="text-muted-foreground">{values.join('')}</span>}
    </div>
  )
})
