import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'

/** The system's defaults for settings that an agent doesn't have. They are shown in empty fields. */
interface ConfigDefaults {
  agents: {
    contextPruning: {
      keepLastAssistants: number
      softTrimRatio: number
      hardClearRatio: number
      ttl: string
      softTrim: { maxChars: number; headChars: number; tailChars: number }
    }
    subagents: {
      maxConcurrent: number
      maxSpawnDepth: number
      maxChildrenPerAgent: number
      archiveAfterMinutes: number
      maxRetries: number
    }
  }
}

const BUILTIN_CONFIG_DEFAULTS: ConfigDefaults = {
  agents: {
    contextPruning: {
      keepLastAssistants: 3,
      softTrimRatio: 0.25,
      hardClearRatio: 0.5,
      ttl: '5m',
      softTrim: { maxChars: 6000, headChars: 3000, tailChars: 3000 },
    },
    subagents: {
      maxConcurrent: 8,
      maxSpawnDepth: 1,
      maxChildrenPerAgent: 5,
      archiveAfterMinutes: 60,
      maxRetries: 2,
    },
  },
}

/**
 * Starts with the built-in defaults. They count as fresh, so the server's defaults are requested a minute later at the
 * earliest.
 */
export function useConfigDefaults(): ConfigDefaults {
  const ws = useWs()
  const { data } = useQuery({
    queryKey: [...queryKeys.config.all, 'defaults'],
    queryFn: async () => withBuiltins(await ws.call<PartialDefaults>('config.defaults')),
    initialData: BUILTIN_CONFIG_DEFAULTS,
    staleTime: 60_000,
  })
  return data
}

interface PartialDefaults {
  agents?: {
    contextPruning?: Partial<ConfigDefaults['agents']['contextPruning']>
    subagents?: Partial<ConfigDefaults['agents']['subagents']>
  }
}

/** An older server may send fewer groups or fields. The built-in defaults fill the gaps. */
function withBuiltins({ agents }: PartialDefaults): ConfigDefaults {
  const { contextPruning, subagents } = BUILTIN_CONFIG_DEFAULTS.agents
  return {
    agents: {
      contextPruning: {
        ...contextPruning,
        ...agents?.contextPruning,
        softTrim: { ...contextPruning.softTrim, ...agents?.contextPruning?.softTrim },
      },
      subagents: { ...subagents, ...agents?.subagents },
    },
  }
}
