import { useQuery, useQueryClient } from '@tanstack/react-query'
import { readErrorMessage, readJson, requireOk } from '@/foundation/connection/http-response'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import {
  TTS_CONFIG_DEFAULTS,
  type TtsConfig,
  type TtsConnectionRequest,
  type TtsProviderCapability,
  type TtsVoice,
} from './tts-config'

const SPEECH = ['speech']

/** The speech settings of the workspace. */
export function useTtsConfig() {
  const { t } = useTexts('config')
  const http = useHttp()
  const post = useSpeechRequest()
  const cache = useQueryClient()
  const load = async (): Promise<TtsConfig> => ({
    ...TTS_CONFIG_DEFAULTS,
    ...withoutNulls((await http.get<Partial<TtsConfig> | undefined>('/v1/tts/config')) ?? {}),
  })
  const query = useQuery({
    queryKey: SPEECH,
    queryFn: load,
    staleTime: 60_000,
  })
  /** Replaces all settings. The callback gets the latest stored version. */
  const save = useAppMutation({
    mutationFn: async (buildConfig: (stored: TtsConfig) => TtsConfig) =>
      post('/v1/tts/config', buildConfig(await load()), 'Failed to save TTS config'),
    writes: SPEECH,
    invalidates: [SPEECH],
    successToast: t('config:toast.saved'),
    errorToast: t('config:toast.saveFailed'),
  })
  const test = useLazyQuery({
    queryFn: async (request: TtsConnectionRequest) => {
      const response = await post('/v1/tts/test-connection', request, 'Test failed')
      const { success, error, latency_ms } = (await readJson<TestResponse | undefined>(response)) ?? {}
      if (!success) throw new Error(error || `Test failed (${response.status})`)
      toast.success(t('tts:testConnection.success'), latency_ms === undefined ? '' : `${latency_ms}ms`)
    },
    errorToast: t('tts:testConnection.failed'),
  })
  return {
    query,
    save,
    test,
    /**
     * Refetches the settings, the providers' capabilities and the account's voices. Resolves to whether the settings
     * have loaded.
     */
    async refresh(): Promise<boolean> {
      void cache.invalidateQueries({ queryKey: CAPABILITIES })
      void cache.invalidateQueries({ queryKey: VOICES })
      return (await query.refetch()).isSuccess
    },
  }
}

const CAPABILITIES = [...SPEECH, 'capabilities']

interface TestResponse {
  success?: boolean
  error?: string
  latency_ms?: number
}

export interface SynthesisRequest {
  text: string
  provider: string
  voice_id?: string
  model_id?: string
}

/** Returns a function that converts a text to speech. It resolves to an audio file. */
export function useSynthesize() {
  const post = useSpeechRequest()
  return async (request: SynthesisRequest) => (await post('/v1/tts/synthesize', request, 'Synthesis failed')).blob()
}

/** Sends a request to the speech service. Its error messages are shown unchanged, whatever the status is. */
function useSpeechRequest() {
  const http = useHttp()
  return async (path: string, body: object, fallbackError: string): Promise<Response> => {
    const response = await http.fetchWithAuth(resolveApiUrl(path), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
    if (response.ok) return requireOk(response)
    throw new Error((await readErrorMessage(response)) || `${fallbackError} (${response.status})`)
  }
}

/** The capabilities of each provider. Empty if the request fails. */
export function useTtsCapabilities(): TtsProviderCapability[] {
  const http = useHttp()
  const { data = NO_CAPABILITIES } = useQuery({
    queryKey: CAPABILITIES,
    queryFn: async () => {
      const response = await http
        .get<{ providers?: unknown } | undefined>('/v1/tts/capabilities')
        .catch(() => undefined)
      return Array.isArray(response?.providers) ? (response.providers as TtsProviderCapability[]) : NO_CAPABILITIES
    },
    staleTime: 300_000,
  })
  return data
}

const NO_CAPABILITIES: TtsProviderCapability[] = []

const VOICES = [...SPEECH, 'voices']

/** The voices of the workspace's own account at its provider. */
export function useTtsVoices() {
  const http = useHttp()
  return useQuery({
    queryKey: VOICES,
    queryFn: async () => (await http.get<{ voices?: TtsVoice[] | null }>('/v1/voices')).voices ?? [],
    staleTime: 300_000,
    retry: 1,
  })
}

export function useRefreshTtsVoices() {
  const http = useHttp()
  const cache = useQueryClient()
  return async () => {
    await http.post('/v1/voices/refresh').catch(() => {})
    await cache.invalidateQueries({ queryKey: VOICES })
  }
}
