import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { SuggestionField } from '@/foundation/ui/suggestion-field'
import { suggestTools } from '@/resources/tools/suggest-tools'
import { useBuiltinTools } from '@/resources/tools/use-builtin-tools'

interface HookToolPickerProps {
  value: string
  onChange: (name: string) => void
  /** Called when a built-in tool is chosen, also by typing its name and pressing Enter. */
  onToolSelect?: (name: string) => void
  placeholder?: string
  className?: string
  id?: string
  'aria-describedby'?: string
}

/** A field for the name of one tool. Typed text is applied on blur or Enter. */
export function HookToolPicker({ value, onChange, onToolSelect, placeholder, ...fieldProps }: HookToolPickerProps) {
  const { t } = useTexts('common')
  const { tools } = useBuiltinTools()
  const [typed, setTyped] = useState<string | null>(null)

  function applyName(name: string) {
    setTyped(null)
    if (!name) return
    onChange(name)
    if (tools.some((tool) => tool.name === name)) onToolSelect?.(name)
  }

  return (
    <SuggestionField
      {...fieldProps}
      placeholder={placeholder ?? t('selectOrTypeTools')}
      text={typed ?? value}
      onType={setTyped}
      suggestions={suggestTools(tools, typed ?? '')}
      heading={t('builtinTools')}
      current={value}
      onChoose={applyName}
      onKeyDown={(event) => {
        if (event.key === 'Enter') {
          event.preventDefault()
          if (typed !== null) applyName(typed.trim())
        } else if (event.key === 'Escape') setTyped(null)
      }}
      onLeave={() => {
        const name = typed?.trim()
        if (name && name !== value) onChange(name)
        setTyped(null)
      }}
    />
  )
}
