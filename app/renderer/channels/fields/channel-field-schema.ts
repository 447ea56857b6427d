/**
 * A field of a channel's form. Its texts are in `channel-fields`, by channel type and key: `label`, and optionally
 * `help`, `placeholder`, `disabledHint` and `options`.
 */
export interface ChannelFieldSchema {
  /** The key of the stored value. In `config`, a key with dots refers to a nested value. */
  key: string
  type: ChannelFieldType
  /** A channel can't be created without it. */
  required?: boolean
  /** The stored values to choose from. */
  options?: readonly string[]
  /** The initial value of a new channel, which a field without a value shows, too. */
  defaultValue?: string | number | boolean
  /** Shows the field only while this condition is met. */
  showWhen?: FieldCondition
  /** Disables the field while this condition is met, because it has no effect then. */
  disabledWhen?: FieldCondition
  /** Rarely needed: placed after the other fields. */
  advanced?: boolean
}

type ChannelFieldType =
  | 'text'
  | 'password'
  | 'number'
  | 'boolean'
  | 'select'
  /** A select whose option `inherit` means "no value". `true` and `false` are stored as booleans. */
  | 'tristate'
  | 'textarea'
  | 'tool-select'
  | 'skill-select'
  | 'origins'
  | 'tags'

/** Met if another field of the form has this value, or one of these, as text. */
interface FieldCondition {
  key: string
  value: string | readonly string[]
}

/** A form's values by field key. Keys with dots aren't nested here. */
export type FieldValues = Record<string, unknown>

/** The fields whose `showWhen` condition is met. */
export function shownFields(fields: readonly ChannelFieldSchema[], values: FieldValues) {
  return fields.filter(({ showWhen }) => !showWhen || isConditionMet(showWhen, values, fields))
}

/**
 * Removes the values of hidden fields, so that they aren't validated: users couldn't fix errors there. `context`
 * contains further values for the conditions.
 */
export function shownValues(fields: readonly ChannelFieldSchema[], values: FieldValues, context?: FieldValues) {
  const shown = shownFields(fields, { ...context, ...values })
  const hidden = fields.filter((field) => !shown.includes(field)).map(({ key }) => key)
  return Object.fromEntries(Object.entries(values).filter(([key]) => !hidden.includes(key)))
}

/** Whether the condition is met. Fields without a value count as their default. */
export function isConditionMet(
  condition: FieldCondition,
  values: FieldValues,
  fields: readonly ChannelFieldSchema[],
): boolean {
  const value = values[condition.key] ?? fields.find(({ key }) => key === condition.key)?.defaultValue ?? ''
  return [condition.value].flat().includes(String(value))
}
