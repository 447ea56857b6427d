import type { Suggestion } from '@/foundation/ui/suggestion-field'
import type { BuiltinTool } from './use-builtin-tools'

/** The tools whose name or label holds the text, whatever its case. */
export function suggestTools(tools: BuiltinTool[], text = ''): Suggestion[] {
  const wanted = text.trim().toLowerCase()
  return tools
    .filter((tool) => `${tool.name}\n${tool.display_name}`.toLowerCase().includes(wanted))
    .map(({ name, display_name }) => ({ value: name, label: display_name || name, detail: <code>{name}</code> }))
}
