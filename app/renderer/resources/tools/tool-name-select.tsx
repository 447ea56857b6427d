import { useUnfinishedText } from '@/foundation/form/unfinished-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChipField, type ChipListProps } from '@/foundation/ui/chip-field'
import { suggestTools } from './suggest-tools'
import { useBuiltinTools } from './use-builtin-tools'

/** A field for tool names, shown as chips. Any name is accepted, not only those of built-in tools. */
export function ToolNameSelect({ placeholder, ...field }: ChipListProps) {
  const { t } = useTexts('common')
  const { tools } = useBuiltinTools()
  const typing = useUnfinishedText()
  return (
    <ChipField
      {...field}
      {...typing}
      placeholder={placeholder ?? t('selectOrTypeTools')}
      suggestions={suggestTools(tools, typing.text)}
      heading={t('builtinTools')}
    />
  )
}
