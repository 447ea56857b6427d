import { createTextFilter } from '@/foundation/format/text-search'
import type { Suggestion } from '@/foundation/ui/suggestion-field'
import type { BuiltinTool } from './use-builtin-tools'

/** The tools whose name or label matches a text. */
export function suggestTools(tools: BuiltinTool[], text = ''): Suggestion[] {
  const matchesSearch = createTextFilter(text)
  return tools
    .filter((tool) => matchesSearch(tool.name, tool.display_name))
    .map(({ name, display_name }) => ({ value: name, label: display_name || name, detail: <code>{name}</code> }))
}
