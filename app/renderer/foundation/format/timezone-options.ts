import { currentZone, NAMES_NOW } from './zone-names'

interface TimezoneOption {
  value: string
  label: string
  /** Its city as people write it, its former names, and other places that have its time. */
  alias: string
}

let options: TimezoneOption[] | undefined
/** In minutes. Finding one takes a formatter of its own, and all together hold up a slow device for a second. */
const offsets = new Map<string, number>()

/** Every zone that the runtime knows, from west to east. Screens read them by `useTimezoneOptions`. */
export function getAllTimezoneOptions(): TimezoneOption[] {
  options ??= zoneNames()
    .map((name) => ({ name, offset: offsetOf(name) }))
    .sort((a, b) => a.offset - b.offset || a.name.localeCompare(b.name))
    .map(({ name, offset }) => ({
      value: name,
      label: name === 'UTC' ? 'UTC+0' : `${name} (${offsetLabel(offset)})`,
      alias: [name, ...formerNames(name), ALSO[name]].join(' ').replaceAll('_', ' '),
    }))
  return options
}

/** The same, found in pieces between which the page answers. */
export async function prepareTimezoneOptions(): Promise<TimezoneOption[]> {
  for (const [index, name] of zoneNames().entries()) {
    offsetOf(name)
    if (index % 10 === 9) await new Promise((done) => setTimeout(done))
  }
  return getAllTimezoneOptions()
}

/** What is there already. */
export function knownTimezoneOptions(): TimezoneOption[] {
  return options ?? NONE
}

const NONE: TimezoneOption[] = []

const ALSO: Partial<Record<string, string>> = {
  'Asia/Ho_Chi_Minh':
    'Hồ Chí Minh, Ho Chi Minh City, TP.HCM, TPHCM, Sài Gòn, Hà Nội, Hanoi, Đà Nẵng, Danang, Việt Nam, Vietnam',
}

function formerNames(name: string): string[] {
  return [...NAMES_NOW].filter(([, now]) => now === name).map(([former]) => former)
}

let names: string[] | undefined
function zoneNames(): string[] {
  const known = Intl.supportedValuesOf?.('timeZone') ?? []
  const listed = known.length ? known : FALLBACK_ZONES
  names ??= [...new Set([...listed.map((name) => (NAMES_OF_UTC.includes(name) ? 'UTC' : currentZone(name))), 'UTC'])]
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
