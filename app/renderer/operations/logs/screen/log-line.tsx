import { memo } from 'react'
import { cn } from '@/foundation/ui/cn'
import { TONE_TEXT_CLASSES } from '@/foundation/ui/tone'
import { type LogEntry, textOfValue } from '../log-entry'

const LEVEL_CLASSES: Record<string, string> = {
  error: TONE_TEXT_CLASSES.danger,
  warn: TONE_TEXT_CLASSES.warning,
  info: TONE_TEXT_CLASSES.info,
  debug: 'text-muted-foreground',
}

const timeOfDay = new Intl.DateTimeFormat(undefined, { timeStyle: 'medium' })

/** Drawn once: ten times a second a few lines join hundreds that stay. */
export const LogLine = memo(function LogLine({ entry }: { entry: LogEntry }) {
  const { timestamp, level, source, message, attrs } = entry
  const time = new Date(timestamp)
  return (
    <div className="wrap-anywhere whitespace-pre-wrap">
      <span className="text-muted-foreground">
        {Number.isNaN(time.getTime()) ? String(timestamp ?? '') : timeOfDay.format(time)}
      </span>{' '}
      <span className={cn(LEVEL_CLASSES[level ?? ''])}>[{(level || 'log').toUpperCase()}]</span>{' '}
      {source && <span className="text-brand">[{source}] </span>}
      {message}
      {Object.entries(attrs ?? {}).map(([key, value]) => (
        <span key={key} className="text-muted-foreground">
          {' '}
          {key}={textOfValue(value)}
        </span>
      ))}
    </div>
  )
})
