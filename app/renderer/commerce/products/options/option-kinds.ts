import { Layers, type LucideIcon, Palette, Ruler, Tag } from 'lucide-react'
import type { Language } from '@/foundation/texts/translator'
import type { OptionKind } from '../product'

/** The default label for each kind of option. It is stored with the product, so it isn't part of the UI texts. */
export const OPTION_KIND_PRESETS: Record<OptionKind, Record<Language, string>> = {
  color: { vi: 'Màu sắc', en: 'Color' },
  size: { vi: 'Kích thước', en: 'Size' },
  material: { vi: 'Chất liệu', en: 'Material' },
  custom: { vi: 'Tùy chỉnh', en: 'Custom' },
}

export const isPresetLabel = (label: string) =>
  Object.values(OPTION_KIND_PRESETS).some(({ vi, en }) => label === vi || label === en)

/** Imported options can have unknown kinds. */
export function optionPresetIcon(kind: string): LucideIcon {
  return ICONS[kind] ?? Tag
}

const ICONS: Record<string, LucideIcon> = { color: Palette, size: Ruler, material: Layers }
