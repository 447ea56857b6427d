export const TTS_AUTO_MODES = ['off', 'always', 'inbound', 'tagged'] as const
export const TTS_REPLY_MODES = ['final', 'all'] as const
export const TTS_PROVIDERS = ['', 'openai', 'elevenlabs', 'edge', 'minimax', 'gemini'] as const

/** Empty if nothing is spoken. */
type TtsProvider = (typeof TTS_PROVIDERS)[number]
export type NamedProvider = Exclude<TtsProvider, ''>

/** The server sends this in place of a stored key. Sent back, it keeps that key. */
export const STORED_KEY = '***'

/** The settings of one provider. Each provider has its own names for the same things. */
export interface TtsProviderSettings {
  /** A new key, or `STORED_KEY`. */
  api_key?: string
  api_base?: string
  base_url?: string
  voice?: string
  voice_id?: string
  model?: string
  model_id?: string
  group_id?: string
  params?: TtsParams
}

export interface TtsParams {
  /** For texts with several speakers. */
  speakers?: TtsSpeaker[]
  [key: string]: unknown
}

export interface TtsSpeaker {
  speaker: string
  voiceId: string
}

export type TtsConfig = Record<NamedProvider, TtsProviderSettings> & {
  provider: TtsProvider
  /** Which replies are spoken. */
  auto: (typeof TTS_AUTO_MODES)[number]
  mode: (typeof TTS_REPLY_MODES)[number]
  /** In characters. */
  max_length: number
  timeout_ms: number
}

export const TTS_CONFIG_DEFAULTS: TtsConfig = {
  provider: '',
  auto: 'off',
  mode: 'final',
  max_length: 1500,
  timeout_ms: 30_000,
  openai: {},
  elevenlabs: {},
  edge: {},
  minimax: {},
  gemini: {},
}

export interface TtsVoice {
  voice_id: string
  name?: string | null
  labels?: Record<string, string> | null
  /** The URL of a short sample. */
  preview_url?: string
}

export const voiceName = ({ name, voice_id }: TtsVoice) => name || voice_id

export interface TtsProviderCapability {
  provider: string
  params?: TtsParamSchema[] | null
  models?: string[] | null
  voices?: TtsVoice[] | null
  custom_features?: { voices_dynamic?: boolean; multi_speaker?: boolean; audio_tags?: boolean } | null
}

/** A parameter of a provider, as the server describes it. */
export interface TtsParamSchema {
  key: string
  /** `range`, `number`, `integer`, `enum`, `boolean` or `text`. Any other type is a single line of text. */
  type: string
  label: string
  description?: string
  default?: unknown
  min?: number
  max?: number
  step?: number
  enum?: { value: string | number; label: string }[]
  group?: string
  depends_on?: { field: string; value: unknown }[]
}

const VOICE_FIELDS = {
  openai: 'voice',
  edge: 'voice',
  gemini: 'voice',
  elevenlabs: 'voice_id',
  minimax: 'voice_id',
} as const
const MODEL_FIELDS = {
  openai: 'model',
  minimax: 'model',
  gemini: 'model',
  elevenlabs: 'model_id',
  edge: undefined,
} as const

export function voiceOf(config: TtsConfig, provider: NamedProvider): string {
  return config[provider][VOICE_FIELDS[provider]] ?? ''
}

export function modelOf(config: TtsConfig, provider: NamedProvider): string {
  const field = MODEL_FIELDS[provider]
  return (field && config[provider][field]) ?? ''
}

export function withVoice(config: TtsConfig, provider: NamedProvider, voice: string): TtsConfig {
  return withSettings(config, provider, { [VOICE_FIELDS[provider]]: voice })
}

export function withModel(config: TtsConfig, provider: NamedProvider, model: string): TtsConfig {
  const field = MODEL_FIELDS[provider]
  return field ? withSettings(config, provider, { [field]: model }) : config
}

/** The settings to store. They always include the parameters of the selected provider, even if none is set. */
export function configToSave(config: TtsConfig): TtsConfig {
  const provider = knownProvider(config)
  return provider ? withSettings(config, provider, { params: config[provider].params ?? {} }) : config
}

/** Undefined if the server uses a provider that this dashboard doesn't know. */
export function knownProvider({ provider }: TtsConfig): TtsProvider | undefined {
  return TTS_PROVIDERS.find((one) => one === provider)
}

export function withSettings(config: TtsConfig, provider: NamedProvider, changes: TtsProviderSettings): TtsConfig {
  return { ...config, [provider]: { ...config[provider], ...changes } }
}

/** Whether the provider can speak with the stored settings. */
export function hasProviderCredentials(provider: NamedProvider, stored: TtsConfig): boolean {
  return provider === 'edge' || !!stored[provider].api_key
}

export interface TtsConnectionRequest {
  provider: string
  api_key?: string
  api_base?: string
  voice_id?: string
  model_id?: string
  group_id?: string
}

/** The request for testing the typed settings, saved or not. It omits a stored key, which the server has. */
export function connectionRequestOf(config: TtsConfig, provider: NamedProvider): TtsConnectionRequest {
  const { api_key, api_base, base_url, voice, voice_id, model, model_id, group_id } = config[provider]
  return {
    provider,
    api_key: api_key === STORED_KEY ? undefined : api_key,
    api_base: api_base || base_url,
    voice_id: voice_id || voice,
    model_id: model_id || model,
    group_id,
  }
}

/** Fills in the defaults of parameters without a value. */
export function withDefaults(schema: TtsParamSchema[], values: TtsParams): TtsParams {
  return { ...Object.fromEntries(schema.map(({ key, default: value }) => [key, value])), ...values }
}

/** A parameter is shown if those that it depends on have these values. They are compared as text. */
export function isParamVisible({ depends_on }: TtsParamSchema, values: TtsParams): boolean {
  return (depends_on ?? []).every(({ field, value }) => String(values[field]) === String(value))
}

/** Inserts a tag and separates it from the text by blanks. */
export function insertTagAtCaret(text: string, tag: string, position: number): string {
  const before = text.slice(0, position)
  const after = text.slice(position)
  return `${before}${before && !before.endsWith(' ') ? ' ' : ''}${tag}${after && !after.startsWith(' ') ? ' ' : ''}${after}`
}
