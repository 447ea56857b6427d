import { useQuery, useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useReading } from '@/foundation/data/use-reading'

/** One configured connection of the workspace to an AI service. Configurations name it by `name`. */
export interface Provider {
  id: string
  name: string
  display_name: string
  /** `chatgpt_oauth` marks a subscription account, which may lead a pool of accounts. */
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
const FRESH_FOR = 60_000
const VERIFICATION_LIMIT = 45_000
const NO_PROVIDERS: Provider[] = []
const NO_MODELS: ProviderModel[] = []

export function useProviders() {
  const http = useHttp()
  const cache = useQueryClient()
  const query = useQuery({
    queryKey: PROVIDERS,
    queryFn: async () => (await http.get<{ providers?: Provider[] | null }>('/v1/providers'))?.providers ?? [],
    staleTime: FRESH_FOR,
  })
  return {
    /** Tells a list that failed to load apart from an empty one. */
    query,
    providers: query.data ?? NO_PROVIDERS,
    loading: query.isLoading,
    /** Fetches what is shown of providers and their models again. */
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
    staleTime: FRESH_FOR,
  })
  return { query, models: query.data ?? NO_MODELS, loading: query.isLoading }
}

/** Asks the backend whether a provider can serve a model. Only the outcome of the latest question is shown. */
export function useProviderVerification() {
  const http = useHttp()
  const question = useReading({ read: (outcome: Promise<VerificationResult>) => outcome })

  async function ask(providerId: string, model: string): Promise<VerificationResult> {
    try {
      const signal = AbortSignal.timeout(VERIFICATION_LIMIT)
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
    verifying: question.isRunning,
    result: question.data,
    /** Never rejects: a failure is an outcome that isn't valid. Also who was overtaken gets their own. */
    verify(providerId: string, model: string): Promise<VerificationResult> {
      const outcome = ask(providerId, model)
      void question.start(outcome)
      return outcome
    },
    reset: question.clear,
  }
}
