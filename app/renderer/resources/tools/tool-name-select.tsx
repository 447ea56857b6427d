import { X } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { findTools, ToolField } from './tool-field'
import { useBuiltinTools } from './use-builtin-tools'

export interface ToolNameSelectProps {
  /** Tool names in the order chosen. Any name is good, not only those of built-in tools. */
  value: string[]
  onChange: (names: string[]) => void
  /** Shown while the list is empty. */
  placeholder?: string
  className?: string
  id?: string
  'aria-label'?: string
  'aria-describedby'?: string
}

/** A field that lists tool names as chips. */
export function ToolNameSelect({ value, onChange, placeholder, ...fieldProps }: ToolNameSelectProps) {
  const { t } = useTexts('common')
  const { tools } = useBuiltinTools()
  const [text, setText] = useState('')
  const hint = placeholder ?? t('selectOrTypeTools')

  function add(typed: string) {
    const name = typed.trim().replace(/,$/, '').trim()
    if (name && !value.includes(name)) onChange([...value, name])
    setText('')
  }

  return (
    <ToolField
      {...fieldProps}
      aria-label={fieldProps['aria-label'] ?? (fieldProps.id ? undefined : hint)}
      placeholder={value.length ? undefined : hint}
      text={text}
      // The keyboards of phones tell of a comma only by the text.
      onType={(next) => (next.endsWith(',') ? add(next) : setText(next))}
      suggestions={findTools(
        tools.filter((tool) => !value.includes(tool.name)),
        text,
      )}
      onChoose={add}
      onKeyDown={(event) => {
        if (event.key === 'Enter' || event.key === ',') {
          event.preventDefault()
          add(text)
        } else if (event.key === 'Backspace' && !text && value.length) onChange(value.slice(0, -1))
      }}
    >
      {value.map((name) => (
        <span
          key={name}
          className="flex h-6 min-w-0 max-w-full items-center gap-0.5 rounded-sm bg-muted pr-0.5 pl-2 text-xs pointer-coarse:h-8"
        >
          <code className="truncate">{name}</code>
          <button
            type="button"
            aria-label={`${t('remove')}: ${name}`}
            onClick={(event) => {
              event.stopPropagation()
              onChange(value.filter((one) => one !== name))
            }}
            className="flex size-5 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-8"
          >
            <X className="size-3" />
          </button>
        </span>
      ))}
    </ToolField>
  )
}
