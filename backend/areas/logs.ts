import { LOG_LEVELS, type LogEntry, type LogLevel } from '@/operations/logs/log-entry'
import { allow, type Connection, defineArea, RequestError } from '../area'

interface LogsState {
  /** The timer of each connection that follows the log. */
  tails: Map<Connection, ReturnType<typeof setInterval>>
}

/** Streams the log of the platform. */
export const logs = defineArea<LogsState>({
  name: 'logs',
  seed: () => ({ tails: new Map() }),
  reads: {
    'logs.tail': allow('admin', ({ state, params, connection }) => {
      if (!connection) return
      stop(state, connection)
      if (params.action === 'stop') return
      if (params.action !== 'start' || !LOG_LEVELS.includes(params.level))
        throw new RequestError('INVALID_REQUEST', 'action must be "start" or "stop", level one of the four')
      const isWanted = (level: LogLevel) => LOG_LEVELS.indexOf(level) >= LOG_LEVELS.indexOf(params.level)
      const lines = LINES.filter(({ level }) => isWanted(level))
      let count = 0
      const timer = setInterval(() => {
        if (!connection.isOpen()) return stop(state, connection)
        connection.send('log', { ...lines[count % lines.length], timestamp: new Date().toISOString() })
        count += 1
      }, 1000)
      state.tails.set(connection, timer.unref())
    }),
  },
})

function stop({ tails }: LogsState, connection: Connection) {
  clearInterval(tails.get(connection))
  tails.delete(connection)
}

const LINES: (Omit<LogEntry, 'timestamp'> & { level: LogLevel })[] = [
  {
    level: 'info',
    source: 'gateway',
    message: 'run started',
    attrs: { agent: 'lotus-care', channel: 'lotus-zalo-oa' },
  },
  {
    level: 'debug',
    source: 'router',
    message: 'matched session',
    attrs: { key: 'agent:lotus-care:zalo:8801234567890' },
  },
  { level: 'debug', source: 'provider', message: 'request', attrs: { model: 'sonnet-large', tokens_in: 4812 } },
  { level: 'info', source: 'tools', message: 'tool finished', attrs: { tool: 'order_lookup', ms: 182 } },
  { level: 'info', source: 'gateway', message: 'run completed', attrs: { agent: 'lotus-care', ms: 3920 } },
  {
    level: 'warn',
    source: 'channels',
    message: 'webhook answered late, will retry',
    attrs: { channel: 'fb-118204', ms: 9120 },
  },
  {
    level: 'info',
    source: 'cron',
    message: 'job scheduled',
    attrs: { job: 'weekly-report', next: '2027-01-04T07:00:00Z' },
  },
  { level: 'debug', source: 'store', message: 'slow query', attrs: { ms: 240, rows: 1200 } },
  {
    level: 'error',
    source: 'provider',
    message: 'model call failed, switched to the next provider',
    attrs: { status: 529, reason: 'overloaded' },
  },
  { level: 'info', message: 'configuration reloaded' },
]
