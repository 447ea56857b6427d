import type { Language } from '@/foundation/texts/translator'
import type { OptionKind } from '../product'
import { isPresetLabel, OPTION_KIND_PRESETS } from './option-kinds'
import type { OptionBody } from './use-option-mutations'

export interface NewOption {
  kind: OptionKind
  label: string
  values: string[]
  /** What is typed and no value yet. */
  typed: string
}

export const NO_OPTION: NewOption = { kind: 'color', label: '', values: [], typed: '' }

/** A label that nobody chose follows the kind. */
export function withKind(option: NewOption, kind: OptionKind, language: Language): NewOption {
  const isOwn = option.label !== '' && !isPresetLabel(option.label)
  return { ...option, kind, label: isOwn ? option.label : OPTION_KIND_PRESETS[kind][language] }
}

export function hasOwnWords({ label, values, typed }: NewOption): boolean {
  return values.length > 0 || typed.trim() !== '' || (label !== '' && !isPresetLabel(label))
}

/** `place` is the number of options that the product has. */
export function toOptionBody({ kind, label, values }: NewOption, place: number): OptionBody {
  const name = label.trim()
  return {
    key: kind === 'custom' ? name.toLowerCase().replace(/\s+/g, '_') : kind,
    label: name,
    kind,
    sort_order: place,
    values: values.map((value, index) => ({ value, display_value: value, sort_order: index })),
  }
}
