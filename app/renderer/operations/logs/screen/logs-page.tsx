import { Eraser, Play, Square } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { PageHeader } from '@/foundation/ui/page-header'
import { SearchInput } from '@/foundation/ui/search-input'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { LOG_LEVELS, type LogLevel, passesFilter } from '../log-entry'
import type { BufferedEntry } from '../log-store'
import { useLogs } from '../use-logs'
import { LogLines } from './log-lines'

export function LogsPage() {
  const { t } = useTexts('logs')
  const { logs, tailing, level, error, startTail, stopTail, clearLogs } = useLogs()
  const [lowest, setLowest] = useState<LogLevel>('debug')
  const [text, setText] = useState('')
  // The entries to show while the user has scrolled up. They don't change until the user returns to the end.
  const [frozen, setFrozen] = useState<BufferedEntry[]>()
  const buffered = frozen ?? logs
  const shown = buffered.filter((entry) => passesFilter(entry, lowest, text))
  const idle = tailing ? t(text ? 'noMatch' : 'waiting') : t('clickStart')

  function clear() {
    clearLogs()
    setFrozen(undefined)
  }

  return (
    <div className="flex h-full flex-col gap-4 p-4 md:p-6">
      <PageHeader
        title={t('title')}
        description={tailing ? t('descriptionTailing', { level }) : t('description')}
        actions={
          <>
            {tailing ? (
              <>
                <StatusBadge status="success" label={t('live')} />
                <Button type="button" variant="outline" onClick={stopTail}>
                  <Square />
                  {t('stop')}
                </Button>
              </>
            ) : (
              <>
                <LevelSelect level={level} onChange={startTail} />
                <Button type="button" onClick={() => startTail()}>
                  <Play />
                  {t('start')}
                </Button>
              </>
            )}
            <Button type="button" variant="outline" disabled={logs.length === 0} onClick={clear}>
              <Eraser />
              {t('clear')}
            </Button>
          </>
        }
      />
      <FilterBar
        search={<SearchInput value={text} onChange={setText} delay={0} placeholder={t('filterPlaceholder')} />}
      >
        <SegmentedControl
          label={t('lowestShown')}
          value={lowest}
          onChange={setLowest}
          choices={LOG_LEVELS.map((value) => ({ value, label: value.toUpperCase() }))}
        />
        <span className="text-muted-foreground text-sm tabular-nums">
          <Count value={shown.length} />/<Count value={buffered.length} />
        </span>
      </FilterBar>
      <LogLines
        entries={error ? [] : shown}
        empty={error ?? idle}
        isAtEnd={!frozen}
        onMove={(isAtEnd) => setFrozen(isAtEnd ? undefined : buffered)}
      />
    </div>
  )
}

/** Selecting a level starts the tail with it. */
function LevelSelect({ level, onChange }: { level: LogLevel; onChange: (level: LogLevel) => void }) {
  const { t } = useTexts('logs')
  return (
    <Select value={level} onValueChange={onChange}>
      <SelectTrigger className="w-fit" aria-label={t('logLevel')} title={t('logLevel')}>
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {LOG_LEVELS.map((one) => (
          <SelectItem key={one} value={one}>
            {one.toUpperCase()}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
