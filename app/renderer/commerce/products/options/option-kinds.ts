import { Layers, type LucideIcon, Palette, Ruler, Tag } from 'lucide-react'
import type { Language } from '@/foundation/texts/translator'
import type { OptionKind } from '../product'

/** What an option of each kind is called unless somebody names it otherwise. Stored with the product, so no text of the screen. */
export const OPTION_KIND_PRESETS: Record<OptionKind, Record<Language, string>> = {
  color: { vi: 'Màu sắc', en: 'Color' },
  size: { vi: 'Kích thước', en: 'Size' },
  material: { vi: 'Chất liệu', en: 'Material' },
  custom: { vi: 'Tùy chỉnh', en: 'Custom' },
}

export const isPresetLabel = (label: string) =>
  Object.values(OPTION_KIND_PRESETS).some(({ vi, en }) => label === vi || label === en)

/** An import may bring kinds that nobody knows. */
export function optionPresetIcon(kind: string): LucideIcon {
  return ICONS[kind] ?? Tag
}

const ICONS: Record<string, LucideIcon> = { color: Palette, size: Ruler, material: Layers }
