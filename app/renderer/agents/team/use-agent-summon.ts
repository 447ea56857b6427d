import { useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useSseProgress } from '@/foundation/connection/use-sse-progress'
import { useChange } from '@/foundation/data/use-change'
import { useReading } from '@/foundation/data/use-reading'
import type { SummonBatchRequest } from './summon-request'

/** What would be made of a request. */
export interface SummonPreview {
  roles?: SummonPreviewRole[] | null
  warnings?: string[] | null
}

export interface SummonPreviewRole {
  role_key: string
  agent_key: string
  display_name: string
  provider?: string
  model?: string
  description?: string
  skill_slugs?: string[]
}

export interface SummonCreatedAgent {
  agent_id?: string
  agent_key: string
  display_name?: string
  role_key?: string
  status?: string
}

interface SummonResult {
  created?: SummonCreatedAgent[]
}

const ADDRESS = '/v1/agents/summon-batch'

/** Previews and creates a team of agents in one job, whose progress the backend streams. */
export function useAgentSummon() {
  const http = useHttp()
  const cache = useQueryClient()
  const { startJsonPost, ...job } = useSseProgress<SummonResult>(http.getAuthHeaders)
  const preview = useReading({
    read: (request: SummonBatchRequest) => http.post<SummonPreview>(ADDRESS, request),
    // In the form.
    failed: false,
  })
  const outdateAgents = () => cache.invalidateQueries({ queryKey: queryKeys.agents.all })

  return {
    ...job,
    preview: preview.query.data,
    previewError: preview.error && (preview.error.message || 'Preview failed'),
    loadingPreview: preview.isRunning,
    refreshPreview: preview.start,
    clearPreview: preview.clear,
    /** Settles when the job ended, was cancelled or broke off, also after its page was left. */
    async execute(request: SummonBatchRequest): Promise<void> {
      await startJsonPost(resolveApiUrl(`${ADDRESS}?stream=true`), request)
      // Whatever became of it: some agents may be there.
      outdateAgents()
    },
    /** Rejects with the first failure once every deletion has been answered. It may be repeated for all of them. */
    deleteCreated: useChange({
      async send(created: SummonCreatedAgent[]) {
        const deletions = created.flatMap(({ agent_id }) =>
          agent_id ? [http.delete(`/v1/agents/${pathSegment(agent_id)}`)] : [],
        )
        const outcomes = await Promise.allSettled(deletions)
        outdateAgents()
        for (const outcome of outcomes) if (outcome.status === 'rejected') throw outcome.reason
      },
      failed: false,
    }),
  }
}

export type AgentSummon = ReturnType<typeof useAgentSummon>
