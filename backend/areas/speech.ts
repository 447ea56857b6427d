import type {
  NamedProvider,
  TtsConfig,
  TtsConnectionRequest,
  TtsParamSchema,
  TtsProviderCapability,
  TtsVoice,
} from '@/resources/speech/tts-config'
import { allow, defineArea } from '../area'
import { toneOf } from '../samples/tone'

const PROVIDERS: NamedProvider[] = ['openai', 'elevenlabs', 'edge', 'minimax', 'gemini']
const MASKED = '***'

/** The text-to-speech settings. Synthesized speech is only a tone, so that users can hear that the test works. */
export const speech = defineArea<{ config: TtsConfig }>({
  name: 'speech',
  seed: ({ slug }) => ({
    config: {
      provider: '',
      auto: 'inbound',
      mode: 'final',
      max_length: 1500,
      timeout_ms: 30_000,
      openai: { voice: 'alto' },
      elevenlabs: {},
      edge: {},
      minimax: {},
      gemini: {},
      ...(slug === 'lotus-coffee' && {
        provider: 'gemini',
        gemini: { api_key: 'a stored key', voice: 'river', model: 'speech-2', params: { pace: 0.5 } },
      }),
    } as TtsConfig,
  }),
  routes: {
    'GET /v1/tts/config': allow('admin', ({ state: { config } }) => {
      const masked = PROVIDERS.map((name) => [
        name,
        { ...config[name], ...(config[name]?.api_key && { api_key: MASKED }) },
      ])
      return { ...config, ...Object.fromEntries(masked) }
    }),
    'POST /v1/tts/config': allow('admin', ({ state, params }) => {
      const sent = params as TtsConfig
      for (const name of PROVIDERS) if (sent[name]?.api_key === MASKED) sent[name].api_key = state.config[name].api_key
      state.config = sent
    }),
    'POST /v1/tts/test-connection': allow('admin', ({ state, params }) => {
      const { provider, api_key } = params as TtsConnectionRequest
      const isKnown = provider === 'edge' || api_key || state.config[provider as NamedProvider]?.api_key
      return isKnown ? { success: true, latency_ms: 120 } : { success: false, error: 'The API key is missing' }
    }),
    'POST /v1/tts/synthesize': allow('admin', ({ params }) =>
      wav(toneOf(Math.min(4, String(params.text).length / 12))),
    ),
    'GET /v1/tts/capabilities': allow('admin', () => ({ providers: CAPABILITIES })),
    'GET /v1/voices': allow('admin', () => ({ voices: ACCOUNT_VOICES })),
    'POST /v1/voices/refresh': allow('admin', () => new Response(null, { status: 204 })),
  },
})

function wav(bytes: Uint8Array<ArrayBuffer>): Response {
  return new Response(bytes, { headers: { 'content-type': 'audio/wav' } })
}

const voice = (voice_id: string, labels: Record<string, string> = {}): TtsVoice => ({
  voice_id,
  labels,
  name: voice_id[0]?.toUpperCase() + voice_id.slice(1),
})

const sample = (seconds: number) => `data:audio/wav;base64,${Buffer.from(toneOf(seconds)).toString('base64')}`

const ACCOUNT_VOICES = [
  { ...voice('linh', { gender: 'female', accent: 'northern' }), preview_url: sample(1.5) },
  { ...voice('quang', { gender: 'male', accent: 'southern' }), preview_url: sample(0.8) },
  voice('robot', { style: 'mechanical' }),
]

const PARAMS: TtsParamSchema[] = [
  { key: 'pace', type: 'range', label: 'Pace', description: 'How fast it speaks', default: 0.5 },
  {
    key: 'format',
    type: 'enum',
    label: 'Format',
    default: 'wav',
    enum: ['wav', 'mp3'].map((value) => ({ value, label: value.toUpperCase() })),
  },
  {
    key: 'bitrate',
    type: 'integer',
    label: 'Bit rate',
    default: 128,
    min: 32,
    max: 320,
    depends_on: [{ field: 'format', value: 'mp3' }],
  },
  { key: 'pitch', type: 'number', label: 'Pitch', default: 0, min: -12, max: 12 },
  {
    key: 'mood',
    type: 'enum',
    label: 'Mood',
    default: '',
    enum: [
      { value: '', label: 'As the text has it' },
      { value: 'calm', label: 'Calm' },
    ],
  },
  { key: 'style', type: 'text', label: 'Style', description: 'Told to the speaker in words', group: 'advanced' },
  { key: 'seed', type: 'number', label: 'Seed', group: 'advanced' },
  { key: 'normalize', type: 'boolean', label: 'Even volume', default: true, group: 'advanced' },
]

const CAPABILITIES: TtsProviderCapability[] = [
  {
    provider: 'gemini',
    models: ['speech-1', 'speech-2'],
    params: PARAMS,
    voices: [voice('river', { gender: 'female', style: 'calm' }), voice('stone', { gender: 'male', age: 'old' })],
    custom_features: { multi_speaker: true, audio_tags: true },
  },
  { provider: 'openai', models: ['voice-1'], voices: [voice('alto'), voice('bass')], params: [] },
  { provider: 'elevenlabs', models: [], voices: [], params: [], custom_features: { voices_dynamic: true } },
]
