import type { AIDataField, AIDataFieldType } from '../ai-data'
import { toFieldKey } from '../ai-data-display'

interface FieldForm {
  key: string
  name: string
  type: AIDataFieldType
  description: string
  required: boolean
  sensitive: boolean
  archived: boolean
  options: string[]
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
    options: field?.options ?? [],
  }
}

export function toFieldBody(form: FieldForm, stored?: AIDataField): AIDataField {
  return {
    ...stored,
    ...form,
    key: stored?.key ?? toFieldKey(form.key),
    name: form.name.trim(),
    description: form.description.trim(),
    options: form.type === 'enum' ? form.options : [],
  }
}
