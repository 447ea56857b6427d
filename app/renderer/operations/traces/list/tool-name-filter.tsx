import { X } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { type Suggestion, SuggestionField } from '@/foundation/ui/suggestion-field'
import { suggestTools } from '@/resources/tools/suggest-tools'
import { useBuiltinTools } from '@/resources/tools/use-builtin-tools'

interface ToolNameFilterProps {
  value: string
  onChange: (name: string) => void
  label: string
}

/**
 * Filters a list by a tool, which is selected or typed. Typed text is applied on Enter or when the field loses focus.
 */
export function ToolNameFilter({ value, onChange, label }: ToolNameFilterProps) {
  const { t } = useTexts('common')
  const { tools } = useBuiltinTools()
  /** Null while the user isn't typing, so that the field shows `value`. */
  const [typed, setTyped] = useState<string | null>(null)
  const text = typed ?? value

  function commit(name: string) {
    setTyped(null)
    if (name !== value) onChange(name)
  }

  const disabled = new Set(tools.filter(({ enabled }) => !enabled).map(({ name }) => name))
  const markDisabled = (suggestion: Suggestion): Suggestion => ({
    ...suggestion,
    label: (
      <span className="flex items-center gap-1.5 text-muted-foreground">
        {suggestion.label}
        <Badge variant="secondary">{t('disabled')}</Badge>
      </span>
    ),
  })

  return (
    <SuggestionField
      aria-label={label}
      placeholder={label}
      className="w-60 flex-nowrap"
      text={text}
      onType={setTyped}
      suggestions={suggestTools(tools, typed ?? '').map((one) => (disabled.has(one.value) ? markDisabled(one) : one))}
      heading={t('builtinTools')}
      current={value}
      onChoose={commit}
      onKeyDown={({ key }) => {
        if (key === 'Enter') commit(text.trim())
        if (key === 'Escape') setTyped(null)
      }}
      onLeave={() => commit(text.trim())}
      end={
        text && (
          <button
            type="button"
            aria-label={t('traces:filters.clearTool')}
            onClick={(event) => {
              // Otherwise the field would handle the click, too, and open its list.
              event.stopPropagation()
              event.currentTarget.parentElement?.querySelector('input')?.focus()
              commit('')
            }}
            className="flex size-6 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground"
          >
            <X className="size-3.5" />
          </button>
        )
      }
    />
  )
}
