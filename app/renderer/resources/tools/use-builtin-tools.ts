import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'

export interface BuiltinTool {
  /** The name that agents' tool lists store. */
  name: string
  /** May be empty. Show `name` then. */
  display_name: string
  enabled: boolean
}

export const BUILTIN_TOOLS = ['builtin-tools']
const NO_TOOLS: BuiltinTool[] = []

/** The platform's built-in tools, for suggestions. Empty until they have loaded, or if that fails. */
export function useBuiltinTools() {
  const http = useHttp()
  const query = useQuery({
    queryKey: BUILTIN_TOOLS,
    queryFn: async () => (await http.get<{ tools?: BuiltinTool[] | null }>('/v1/tools/builtin'))?.tools ?? [],
    staleTime: 5 * 60_000,
  })
  return { query, tools: query.data ?? NO_TOOLS }
}
