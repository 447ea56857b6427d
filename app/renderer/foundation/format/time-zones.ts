export interface TimezoneOption {
  value: string
  label: string
}

export function isValidTimezone(name: string): boolean {
  if (!name.trim()) return false
  try {
    new Intl.DateTimeFormat('en-US', { timeZone: name.trim() })
    return true
  } catch {
    return false
  }
}

/** The zone to hand to a date formatter for a preference: none (the system's) for "auto" and for an unknown name. */
export function zoneOf(preference: string | undefined): string | undefined {
  if (!preference || preference === 'auto') return undefined
  return isValidTimezone(preference) ? preference.trim() : undefined
}

let options: TimezoneOption[] | undefined

/** Every zone that the runtime knows, from west to east. */
export function getAllTimezoneOptions(): TimezoneOption[] {
  options ??= buildOptions()
  return options
}

function buildOptions(): TimezoneOption[] {
  const now = new Date()
  const known = Intl.supportedValuesOf?.('timeZone') ?? []
  const names = new Set([...(known.length ? known : FALLBACK_ZONES), 'UTC'].map(canonicalName))
  return [...names]
    .map((name) => ({ name, offset: offsetInMinutes(name, now) }))
    .sort((a, b) => a.offset - b.offset || a.name.localeCompare(b.name))
    .map(({ name, offset }) => ({ value: name, label: name === 'UTC' ? 'UTC+0' : `${name} (${offsetLabel(offset)})` }))
}

function canonicalName(name: string): string {
  const canonical = new Intl.DateTimeFormat('en-US', { timeZone: name }).resolvedOptions().timeZone
  return ['Etc/UTC', 'Etc/GMT', 'GMT'].includes(canonical) ? 'UTC' : canonical
}

function offsetInMinutes(timeZone: string, at: Date): number {
  const parts = new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'longOffset' }).formatToParts(at)
  const [, sign, hours, minutes] =
    /GMT([+-])(\d+):(\d+)/.exec(parts.find(({ type }) => type === 'timeZoneName')?.value ?? '') ?? []
  return (sign === '-' ? -1 : 1) * (Number(hours ?? 0) * 60 + Number(minutes ?? 0))
}

/** "UTC+7", "UTC-3:30" */
function offsetLabel(offset: number): string {
  const size = Math.abs(offset)
  const minutes = size % 60
  return `UTC${offset < 0 ? '-' : '+'}${Math.floor(size / 60)}${minutes ? `:${String(minutes).padStart(2, '0')}` : ''}`
}

/** For a runtime that doesn't list its zones. */
const FALLBACK_ZONES = [
  'Pacific/Honolulu',
  'America/Anchorage',
  'America/Los_Angeles',
  'America/Denver',
  'America/Chicago',
  'America/New_York',
  'America/Sao_Paulo',
  'Europe/London',
  'Europe/Paris',
  'Europe/Berlin',
  'Europe/Moscow',
  'Africa/Cairo',
  'Asia/Dubai',
  'Asia/Kolkata',
  'Asia/Bangkok',
  'Asia/Ho_Chi_Minh',
  'Asia/Singapore',
  'Asia/Shanghai',
  'Asia/Tokyo',
  'Australia/Sydney',
  'Pacific/Auckland',
]
