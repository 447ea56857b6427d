import { type ClassNameValue, extendTailwindMerge } from 'tailwind-merge'

const merge = extendTailwindMerge({
  extend: { theme: { spacing: ['control', 'control-sm', 'control-lg'] } },
})

/**
 * Joins class names. If two set the same property, the last one wins, so that callers can override the classes of a
 * component.
 */
export function cn(...classes: ClassNameValue[]) {
  return merge(...classes)
}

/** The props of a Base UI component, with a plain string as `className`. */
export type Styled<Props> = Omit<Props, 'className'> & { className?: string }
