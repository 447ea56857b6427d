import { TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import {
  connectionRequestOf,
  type NamedProvider,
  STORED_KEY,
  type TtsConfig,
  type TtsProviderSettings,
  withSettings,
} from '../tts-config'
import type { useTtsConfig } from '../use-tts'
import { SpeechCard } from './speech-card'

type FieldName = Exclude<keyof TtsProviderSettings, 'params'>

/** The placeholders show how a key or a URL usually begins. */
const FIELDS: Partial<
  Record<
    NamedProvider,
    { name: FieldName; label: 'apiKey' | 'apiBaseUrl' | 'baseUrl' | 'apiBase' | 'groupId'; placeholder?: string }[]
  >
> = {
  openai: [
    { name: 'api_key', label: 'apiKey', placeholder: 'sk-…' },
    { name: 'api_base', label: 'apiBaseUrl', placeholder: 'https://…/v1' },
  ],
  elevenlabs: [
    { name: 'api_key', label: 'apiKey', placeholder: 'sk_…' },
    { name: 'base_url', label: 'baseUrl', placeholder: 'https://…' },
  ],
  minimax: [
    { name: 'api_key', label: 'apiKey', placeholder: 'eyJ…' },
    { name: 'group_id', label: 'groupId' },
    { name: 'api_base', label: 'apiBase', placeholder: 'https://…/v1' },
  ],
  gemini: [
    { name: 'api_key', label: 'apiKey', placeholder: 'AIza…' },
    { name: 'api_base', label: 'apiBaseUrl', placeholder: 'https://…' },
  ],
}

interface ProviderSettingsCardProps {
  provider: NamedProvider
  config: TtsConfig
  onChange: (config: TtsConfig) => void
  isChanged: boolean
  save: () => void
  isSaving: boolean
  test: ReturnType<typeof useTtsConfig>['test']
}

/** The provider's credentials. Some providers need none. */
export function ProviderSettingsCard(props: ProviderSettingsCardProps) {
  const { provider, config, onChange, isChanged, save, isSaving, test } = props
  const { t } = useTexts('tts')
  const fields = FIELDS[provider]
  if (!fields) return null
  return (
    <SpeechCard number={2} title={t('providerSettings', { provider: t(`providers.${provider}`) })}>
      {fields.map(({ name, label, placeholder }) => (
        <TextField
          key={name}
          type={name === 'api_key' ? 'password' : 'text'}
          autoComplete={name === 'api_key' ? 'new-password' : 'off'}
          spellCheck={false}
          label={t(`fields.${label}`)}
          placeholder={placeholder ?? t('fields.groupIdPlaceholder')}
          value={config[provider][name] ?? ''}
          onChange={(text) => {
            // Text that is typed or pasted beside the asterisks of a stored key replaces them.
            const isStored = config[provider][name] === STORED_KEY
            onChange(withSettings(config, provider, { [name]: isStored ? text.replaceAll('*', '') : text }))
          }}
        />
      ))}
      <div className="flex flex-wrap gap-2">
        <Button type="button" variant="outline" onClick={() => test.fetch(connectionRequestOf(config, provider))}>
          {t(test.isFetching ? 'testConnection.testing' : 'testConnection.label')}
        </Button>
        <Button type="button" disabled={!isChanged} loading={isSaving} onClick={save}>
          {t(isSaving ? 'saving' : 'save')}
        </Button>
      </div>
    </SpeechCard>
  )
}
