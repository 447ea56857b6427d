import { useQuery, useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'

/** A connection of the workspace to an AI provider. Other settings refer to it by `name`. */
export interface Provider {
  id: string
  name: string
  display_name: string
  /** `chatgpt_oauth` is a subscription account, which may own a pool of accounts. */
  provider_type: string
  enabled: boolean
  settings?: Record<string, unknown>
}

export interface ProviderModel {
  id: string
  name?: string
}

interface VerificationResult {
  valid: boolean
  error?: string
}

const PROVIDERS = ['providers']
const STALE_TIME = 60_000
const VERIFICATION_TIMEOUT = 45_000
const NO_PROVIDERS: Provider[] = []
const NO_MODELS: ProviderModel[] = []

export function useProviders() {
  const http = useHttp()
  const cache = useQueryClient()
  const query = useQuery({
    queryKey: PROVIDERS,
    queryFn: async () => (await http.get<{ providers?: Provider[] | null }>('/v1/providers'))?.providers ?? [],
    staleTime: STALE_TIME,
  })
  return {
    /** For distinguishing a list that failed to load from an empty one. */
    query,
    providers: query.data ?? NO_PROVIDERS,
    loading: query.isLoading,
    /** Refetches the providers and their models. */
    refresh: () => cache.invalidateQueries({ queryKey: PROVIDERS }),
  }
}

export function useProviderModels(providerId: string | undefined) {
  const http = useHttp()
  const query = useQuery({
    queryKey: [...PROVIDERS, providerId, 'models'],
    queryFn: async () => {
      const path = `/v1/providers/${pathSegment(providerId ?? '')}/models`
      return (await http.get<{ models?: ProviderModel[] | null }>(path))?.models ?? []
    },
    enabled: !!providerId,
    staleTime: STALE_TIME,
  })
  return { query, models: query.data ?? NO_MODELS, loading: query.isLoading }
}

/** Checks whether a provider can serve a model. Only the result of the latest request is shown. */
export function useProviderVerification() {
  const http = useHttp()
  const latest = useLazyQuery({ queryFn: (outcome: Promise<VerificationResult>) => outcome })

  async function requestVerification(providerId: string, model: string): Promise<VerificationResult> {
    try {
      const signal = AbortSignal.timeout(VERIFICATION_TIMEOUT)
      return await http.post<VerificationResult>(
        `/v1/providers/${pathSegment(providerId)}/verify`,
        { model },
        { signal },
      )
    } catch (error) {
      return { valid: false, error: (error instanceof Error && error.message) || 'Verification failed' }
    }
  }

  return {
    verifying: latest.isFetching,
    result: latest.data,
    /** Never rejects: an error is an invalid result. Each caller gets the result of its own request. */
    verify(providerId: string, model: string): Promise<VerificationResult> {
      const outcome = requestVerification(providerId, model)
      void latest.fetch(outcome)
      return outcome
    },
    reset: latest.reset,
  }
}
