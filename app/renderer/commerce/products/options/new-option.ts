import type { Language } from '@/foundation/texts/translator'
import type { OptionKind } from '../product'
import { isPresetLabel, OPTION_KIND_PRESETS } from './option-kinds'
import type { OptionBody } from './use-option-mutations'

export interface NewOption {
  kind: OptionKind
  label: string
  values: string[]
  /** The text in the field that isn't a value yet. */
  typed: string
}

export const EMPTY_OPTION: NewOption = { kind: 'color', label: '', values: [], typed: '' }

/** Changes the kind. The label changes with it, unless the user has entered one. */
export function withKind(option: NewOption, kind: OptionKind, language: Language): NewOption {
  const isOwn = option.label !== '' && !isPresetLabel(option.label)
  return { ...option, kind, label: isOwn ? option.label : OPTION_KIND_PRESETS[kind][language] }
}

export function hasInput({ label, values, typed }: NewOption): boolean {
  return values.length > 0 || typed.trim() !== '' || (label !== '' && !isPresetLabel(label))
}

export function toOptionBody({ kind, label, values }: NewOption, sortOrder: number): OptionBody {
  const name = label.trim()
  return {
    key: kind === 'custom' ? name.toLowerCase().replace(/\s+/g, '_') : kind,
    label: name,
    kind,
    sort_order: sortOrder,
    values: values.map((value, index) => ({ value, display_value: value, sort_order: index })),
  }
}
