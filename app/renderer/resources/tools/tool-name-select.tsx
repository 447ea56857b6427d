import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChipField, type ChipFieldProps } from '@/foundation/ui/chip-field'
import { suggestTools } from './suggest-tools'
import { useBuiltinTools } from './use-builtin-tools'

/** A field that lists tool names as chips. Any name is good, not only those of built-in tools. */
export function ToolNameSelect({ placeholder, ...field }: ChipFieldProps) {
  const { t } = useTexts('common')
  const { tools } = useBuiltinTools()
  const [text, setText] = useState('')
  return (
    <ChipField
      {...field}
      placeholder={placeholder ?? t('selectOrTypeTools')}
      text={text}
      onType={setText}
      suggestions={suggestTools(tools, text)}
      heading={t('builtinTools')}
    />
  )
}
