/**
 * One field of a channel's form. Its texts stand under its key in the group of its channel type in `channel-fields`:
 * `label`, and where there are any `help`, `placeholder`, `disabledHint` and `options`.
 */
export interface ChannelFieldSchema {
  /** Names the stored value. In the configuration a key with dots names a nested one. */
  key: string
  type: ChannelFieldType
  /** A channel can't be created without it. */
  required?: boolean
  /** The stored values to choose from. */
  options?: readonly string[]
  /** What a new channel starts with, and what a field without a value shows. */
  defaultValue?: string | number | boolean
  /** The field is there only while this holds. */
  showWhen?: FieldCondition
  /** While this holds, the field has no effect and can't be changed. */
  disabledWhen?: FieldCondition
  /** Rarely needed: stands after the other fields. */
  advanced?: boolean
}

type ChannelFieldType =
  | 'text'
  | 'password'
  | 'number'
  | 'boolean'
  | 'select'
  /** A choice whose option `inherit` stands for no value; `true` and `false` are stored as booleans. */
  | 'tristate'
  | 'textarea'
  | 'tool-select'
  | 'skill-select'
  | 'origins'
  | 'tags'

/** Another field of the form has this value, or one of these, as text. */
interface FieldCondition {
  key: string
  value: string | readonly string[]
}

/** A form's values by field key; dotted keys are entries of their own. */
export type FieldValues = Record<string, unknown>

/** The fields that apply. */
export function shownFields(fields: readonly ChannelFieldSchema[], values: FieldValues) {
  return fields.filter(({ showWhen }) => !showWhen || holds(showWhen, values, fields))
}

/** Of a form's values those that its reader sees, for rules that only they can follow. `context` is as for the fields. */
export function shownValues(fields: readonly ChannelFieldSchema[], values: FieldValues, context?: FieldValues) {
  const shown = shownFields(fields, { ...context, ...values })
  const hidden = fields.filter((field) => !shown.includes(field)).map(({ key }) => key)
  return Object.fromEntries(Object.entries(values).filter(([key]) => !hidden.includes(key)))
}

/** Whether the condition holds. Fields that hold nothing count with their default. */
export function holds(condition: FieldCondition, values: FieldValues, fields: readonly ChannelFieldSchema[]): boolean {
  const value = values[condition.key] ?? fields.find(({ key }) => key === condition.key)?.defaultValue ?? ''
  return [condition.value].flat().includes(String(value))
}
