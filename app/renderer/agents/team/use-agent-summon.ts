import { useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { useHttp } from '@/foundation/connection/use-http'
import { useSseProgress } from '@/foundation/connection/use-sse-progress'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import type { SummonBatchRequest } from './summon-request'

/** The agents that a request would create. */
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

const PATH = '/v1/agents/summon-batch'

/** Previews and creates a team of agents. The backend streams the progress of the job. */
export function useAgentSummon() {
  const http = useHttp()
  const cache = useQueryClient()
  const { startJsonPost, ...job } = useSseProgress<SummonResult>(http.getAuthHeaders)
  const preview = useLazyQuery({
    queryFn: (request: SummonBatchRequest) => http.post<SummonPreview>(PATH, request),
    // The form shows the error.
    errorToast: false,
  })
  const invalidateAgents = () => cache.invalidateQueries({ queryKey: queryKeys.agents.all })

  return {
    ...job,
    preview: preview.query.data,
    previewError: preview.error && (preview.error.message || 'Preview failed'),
    loadingPreview: preview.isFetching,
    refreshPreview: preview.fetch,
    clearPreview: preview.reset,
    /** Resolves when the job has finished, failed or been cancelled, even if the user has left the page. */
    async execute(request: SummonBatchRequest): Promise<void> {
      await startJsonPost(resolveApiUrl(`${PATH}?stream=true`), request)
      // Also after an error, since some agents may have been created.
      invalidateAgents()
    },
    /**
     * Deletes all given agents. If some deletions fail, it rejects with the first error after all have finished, and
     * can be called again with the same agents.
     */
    deleteCreated: useAppMutation({
      async mutationFn(created: SummonCreatedAgent[]) {
        const deletions = created.flatMap(({ agent_id }) =>
          agent_id ? [http.delete(`/v1/agents/${pathSegment(agent_id)}`)] : [],
        )
        const outcomes = await Promise.allSettled(deletions)
        invalidateAgents()
        for (const outcome of outcomes) if (outcome.status === 'rejected') throw outcome.reason
      },
      errorToast: false,
    }),
  }
}

export type AgentSummon = ReturnType<typeof useAgentSummon>
