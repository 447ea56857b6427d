import { ChannelFieldInput } from './channel-field-input'
import { type ChannelFieldSchema, type FieldValues, holds, shownFields } from './channel-field-schema'

interface ChannelFieldListProps {
  fields: readonly ChannelFieldSchema[]
  values: FieldValues
  /** Gets no value where the user took it away. */
  onChange: (key: string, value: unknown) => void
  /** The channel's type, or `override` for the fields of a group: whose texts the fields have. */
  channelType: string
  /** The channel exists: an empty field keeps what is stored. */
  isEdit?: boolean
  /** Further values that conditions may name. */
  contextValues?: FieldValues
  /** Stored credentials, secret ones masked. */
  savedCredentials?: FieldValues
  /** What is wrong, by key. */
  errors?: Record<string, string | undefined>
}

/** The fields of a form, those that apply. A hidden field keeps its value. */
export function ChannelFieldList({ fields, values, onChange, contextValues, ...props }: ChannelFieldListProps) {
  const { savedCredentials, errors, ...shared } = props
  const context = { ...contextValues, ...values }
  return (
    <div className="grid items-start gap-x-5 gap-y-4 sm:grid-cols-2">
      {shownFields(fields, context).map((field) => (
        <ChannelFieldInput
          key={field.key}
          {...shared}
          field={field}
          value={values[field.key]}
          onChange={(value) => onChange(field.key, value)}
          disabled={!!field.disabledWhen && holds(field.disabledWhen, context, fields)}
          savedValue={savedCredentials?.[field.key]}
          error={errors?.[field.key]}
        />
      ))}
    </div>
  )
}
