import type { UseFormReturn } from '@/foundation/form/use-form'
import { ChannelFieldList } from '../fields/channel-field-list'
import type { ChannelFieldSchema } from '../fields/channel-field-schema'
import { type ChannelDraft, changeConfig } from './channel-draft'

export interface DraftProps {
  form: UseFormReturn<ChannelDraft>
}

export function addCopied(form: DraftProps['form'], value: string) {
  form.setValue('apiChat.copied', [...(form.getValues().apiChat.copied ?? []), value])
}

export function ConfigFields({ form, fields }: DraftProps & { fields: readonly ChannelFieldSchema[] }) {
  const { channelType, config } = form.values
  if (!fields.length) return null
  return (
    <ChannelFieldList
      fields={fields}
      channelType={channelType}
      values={config}
      onChange={(key, value) => form.setValue('config', changeConfig(form.getValues(), key, value))}
      errors={errorsOf(form, 'config', fields)}
    />
  )
}

/** The error messages of a group's fields, by field key. */
export function errorsOf(
  form: DraftProps['form'],
  group: 'config' | 'credentials',
  fields: readonly { key: string }[],
) {
  return Object.fromEntries(fields.map(({ key }) => [key, form.getError(`${group}.${key}`)]))
}
