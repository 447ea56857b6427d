import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import type { AIDataField, AIDataFieldType } from '../ai-data'
import { toFieldKey } from '../ai-data-display'

/** A field as a person edits it. */
export interface FieldForm {
  key: string
  name: string
  type: AIDataFieldType
  description: string
  required: boolean
  sensitive: boolean
  archived: boolean
  /** Parted by commas. */
  options: string
}

export function fieldToForm(field?: AIDataField): FieldForm {
  return {
    key: field?.key ?? '',
    name: field?.name ?? '',
    type: field?.type ?? 'text',
    description: field?.description ?? '',
    required: field?.required ?? false,
    sensitive: field?.sensitive ?? false,
    archived: field?.archived ?? false,
    options: joinCommaList(field?.options),
  }
}

/** What is sent. Options that nobody edited go back as they are stored, since one may hold a comma itself. */
export function toFieldBody(form: FieldForm, stored?: AIDataField): AIDataField {
  const isUntouched = form.options === joinCommaList(stored?.options)
  const options = (isUntouched && stored?.options) || splitCommaList(form.options)
  return {
    ...form,
    key: stored?.key ?? toFieldKey(form.key),
    name: form.name.trim(),
    description: form.description.trim(),
    options: form.type === 'enum' ? options : [],
  }
}
