import { CURRENT_NAMES, canonicalTimezone } from './zone-names'

interface TimezoneOption {
  value: string
  label: string
  /** Search terms: the city as people write it, former names of the zone, and other places with the same time. */
  alias: string
}

let options: TimezoneOption[] | undefined
/**
 * In minutes. Cached, because each offset needs a formatter of its own: computing all of them blocks a slow device for
 * a second.
 */
const offsets = new Map<string, number>()

/** All time zones that the browser knows, from west to east. Components use `useTimezoneOptions` instead. */
export function getAllTimezoneOptions(): TimezoneOption[] {
  options ??= zoneNames()
    .map((name) => ({ name, offset: offsetOf(name) }))
    .sort((a, b) => a.offset - b.offset || a.name.localeCompare(b.name))
    .map(({ name, offset }) => ({
      value: name,
      label: name === 'UTC' ? 'UTC+0' : `${name} (${offsetLabel(offset)})`,
      alias: [name, ...formerNames(name), OTHER_PLACES[name]].join(' ').replaceAll('_', ' '),
    }))
  return options
}

/** Like `getAllTimezoneOptions`, but computed in small steps, so that the page stays responsive. */
export async function computeTimezoneOptions(): Promise<TimezoneOption[]> {
  for (const [index, name] of zoneNames().entries()) {
    offsetOf(name)
    if (index % 10 === 9) await new Promise((done) => setTimeout(done))
  }
  return getAllTimezoneOptions()
}

/** Returns the options if they have been computed already, otherwise an empty list. */
export function cachedTimezoneOptions(): TimezoneOption[] {
  return options ?? NONE
}

const NONE: TimezoneOption[] = []

const OTHER_PLACES: Partial<Record<string, string>> = {
  'Asia/Ho_Chi_Minh':
    'Hồ Chí Minh, Ho Chi Minh City, TP.HCM, TPHCM, Sài Gòn, Hà Nội, Hanoi, Đà Nẵng, Danang, Việt Nam, Vietnam',
}

function formerNames(name: string): string[] {
  return [...CURRENT_NAMES].filter(([, now]) => now === name).map(([previous]) => previous)
}

let names: string[] | undefined
function zoneNames(): string[] {
  const known = Intl.supportedValuesOf?.('timeZone') ?? []
  const listed = known.length ? known : FALLBACK_ZONES
  names ??= [
    ...new Set([...listed.map((name) => (NAMES_OF_UTC.includes(name) ? 'UTC' : canonicalTimezone(name))), 'UTC']),
  ]
  return names
}

const NAMES_OF_UTC = ['Etc/UTC', 'Etc/GMT', 'GMT']

function offsetOf(timeZone: string): number {
  const known = offsets.get(timeZone)
  if (known !== undefined) return known
  const parts = new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'longOffset' }).formatToParts()
  const [, sign, hours, minutes] =
    /GMT([+-])(\d+):(\d+)/.exec(parts.find(({ type }) => type === 'timeZoneName')?.value ?? '') ?? []
  const offset = (sign === '-' ? -1 : 1) * (Number(hours ?? 0) * 60 + Number(minutes ?? 0))
  offsets.set(timeZone, offset)
  return offset
}

/** "UTC+7", "UTC-3:30" */
function offsetLabel(offset: number): string {
  const size = Math.abs(offset)
  const minutes = size % 60
  return `UTC${offset < 0 ? '-' : '+'}${Math.floor(size / 60)}${minutes ? `:${String(minutes).padStart(2, '0')}` : ''}`
}

/** For browsers without `Intl.supportedValuesOf`. */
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
