import { ChannelFieldInput } from './channel-field-input'
import { type ChannelFieldSchema, type FieldValues, isConditionMet, shownFields } from './channel-field-schema'

interface ChannelFieldListProps {
  fields: readonly ChannelFieldSchema[]
  values: FieldValues
  /** `value` may be undefined when the user clears a field. */
  onChange: (key: string, value: unknown) => void
  /** The channel's type, or `override` for the fields of a group. It selects the texts of the fields. */
  channelType: string
  /** The channel exists: an empty field keeps the stored secret. */
  isEdit?: boolean
  /** Further values that conditions may refer to. */
  contextValues?: FieldValues
  /** Stored credentials, secret ones masked. */
  savedCredentials?: FieldValues
  /** Error messages by field key. */
  errors?: Record<string, string | undefined>
}

/** The fields of a form whose conditions are met. A hidden field keeps its value. */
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
          disabled={!!field.disabledWhen && isConditionMet(field.disabledWhen, context, fields)}
          savedValue={savedCredentials?.[field.key]}
          error={errors?.[field.key]}
        />
      ))}
    </div>
  )
}
