import { type ClassNameValue, extendTailwindMerge } from 'tailwind-merge'

const merge = extendTailwindMerge({
  extend: { theme: { spacing: ['control', 'control-sm', 'control-lg'] } },
})

/** Joins classes. Of two that set the same property the later wins, so a caller's class beats the control's own. */
export function cn(...classes: ClassNameValue[]) {
  return merge(...classes)
}

/** Props of a headless part whose class is a plain text, as in our own controls. */
export type Styled<Props> = Omit<Props, 'className'> & { className?: string }
