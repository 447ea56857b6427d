import { getOwn, isPlainObject } from '@/foundation/data/is-equal'
import type { ChannelFieldSchema, FieldValues } from './channel-field-schema'

type Config = Record<string, unknown>

/** The initial form values of a new channel. */
export function defaultsOf(fields: readonly ChannelFieldSchema[]): FieldValues {
  return Object.fromEntries(
    fields.filter(({ defaultValue }) => defaultValue !== undefined).map(({ key, defaultValue }) => [key, defaultValue]),
  )
}

/** The stored values of these fields. A key with dots refers to a nested value. */
export function readConfig(config: Config | null | undefined, fields: readonly ChannelFieldSchema[]): FieldValues {
  const read = (group: unknown, name: string) => (isPlainObject(group) ? getOwn(group, name) : undefined)
  const values = fields.map(({ key }) => [key, key.split('.').reduce<unknown>(read, config)])
  return Object.fromEntries(values.filter(([, value]) => value !== undefined && value !== null))
}

/**
 * Merges form values into a configuration. Empty values are removed, and settings without a field are kept. Invalid
 * numbers (NaN) can only come from hidden fields, so they leave the stored value unchanged.
 */
export function writeConfig(config: Config | null | undefined, values: FieldValues): Config {
  return Object.entries(values).reduce<Config>(
    (written, [key, value]) => (Number.isNaN(value) ? written : writeMember(written, key.split('.'), value)),
    config ?? {},
  )
}

export function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === ''
}

export function withoutEmpty(values: FieldValues): FieldValues {
  return Object.fromEntries(Object.entries(values).filter(([, value]) => !isEmpty(value)))
}

function writeMember(group: Config, [name = '', ...rest]: string[], value: unknown): Config {
  const { [name]: before, ...others } = group
  const next = rest.length ? writeMember(isPlainObject(before) ? before : {}, rest, value) : value
  const isRemoved = isEmpty(next) || (rest.length > 0 && Object.keys(next as Config).length === 0)
  return isRemoved ? others : { ...group, [name]: next }
}
