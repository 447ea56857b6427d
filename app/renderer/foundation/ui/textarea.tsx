import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { cn } from './cn'
import { FIELD_CLASSES } from './input'
import { mergeRefs } from './restore-focus'

interface TextareaProps extends ComponentProps<'textarea'> {
  /** Grows with its text, within the limits that the caller sets (`min-h-…`, `max-h-…`). */
  grows?: boolean
}

export function Textarea({ grows, ref, className, ...props }: TextareaProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the height depends on the text
  useLayoutEffect(() => {
    if (grows && field.current) fitToText(field.current)
  }, [grows, props.value])

  return (
    <textarea
      ref={mergeRefs(field, ref)}
      className={cn(
        FIELD_CLASSES,
        'min-h-16 px-2.5 py-1.5 leading-5',
        grows && 'field-sizing-content resize-y',
        className,
      )}
      {...props}
    />
  )
}

/**
 * For browsers without `field-sizing`. The height is measured on a copy: if the field itself shrank, even for a moment,
 * the content next to it would scroll.
 */
function fitToText(field: HTMLTextAreaElement) {
  if (CSS.supports('field-sizing', 'content')) return
  const copy = field.cloneNode() as HTMLTextAreaElement
  copy.value = field.value
  copy.style.cssText = `position: absolute; visibility: hidden; height: 0; min-height: 0; width: ${field.offsetWidth}px`
  field.after(copy)
  field.style.height = `${copy.scrollHeight + field.offsetHeight - field.clientHeight}px`
  copy.remove()
}
