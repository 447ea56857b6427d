import { useState } from 'react'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { Field, SelectField } from '@/foundation/form/fields'
import { useForm } from '@/foundation/form/use-form'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { MultiSpeakerEditor } from '../params/multi-speaker-editor'
import { ParamSchemaRenderer } from '../params/param-schema-renderer'
import { TtsPlayground } from '../playground/tts-playground'
import {
  configToSave,
  hasProviderCredentials,
  knownProvider,
  modelOf,
  type NamedProvider,
  TTS_CONFIG_DEFAULTS,
  TTS_PROVIDERS,
  type TtsConfig,
  voiceOf,
  withModel,
  withSettings,
  withVoice,
} from '../tts-config'
import { useTtsCapabilities, useTtsConfig } from '../use-tts'
import { VoicePicker } from '../voices/voice-picker'
import { AdvancedSettingsCard } from './advanced-settings-card'
import { ProviderSettingsCard } from './provider-settings-card'
import { SpeechCard } from './speech-card'

/** The speech settings of the workspace's agents. */
export function TtsPage() {
  const { t, tOr } = useTexts('tts')
  const { query, save, test, refresh } = useTtsConfig()
  const loaded = useFreshRecord(query)
  const edits = useForm<TtsConfig>(undefined, loaded.data ?? TTS_CONFIG_DEFAULTS)
  const { values: config, stored, isDirty } = edits
  const [error, setError] = useState<string>()
  /** The text in the playground. It is kept when the user tries another provider. */
  const [sample, setSample] = useState('')
  useUnsavedWarning(isDirty)
  const provider = knownProvider(config)

  /** Only changed fields count as edited. The others follow what is stored. */
  function change(next: TtsConfig) {
    const changed = Object.entries(next).filter(([name, value]) => value !== config[name as keyof TtsConfig])
    edits.setValues(Object.fromEntries(changed))
  }

  function saveConfig() {
    setError(undefined)
    void edits.saveInPlace((_, merge) =>
      save
        .mutateAsync((stored) => configToSave(merge(stored)))
        .catch((failure: Error) => {
          setError(getMutationErrorMessage(failure) || t('saveFailed'))
          throw failure
        }),
    )
  }

  const saveButton = (
    <Button type="button" disabled={!isDirty} loading={save.isPending} onClick={saveConfig}>
      {t(save.isPending ? 'saving' : 'save')}
    </Button>
  )
  return (
    <div className="flex max-w-3xl flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            <RefreshButton
              refreshing={query.isFetching}
              onClick={async () => {
                const before = edits.getValues()
                if (await refresh()) edits.discardEdits(before)
              }}
            />
            {saveButton}
          </>
        }
      />
      <DataState query={loaded} skeleton={<TableSkeleton rows={3} />}>
        {() => (
          <>
            <SpeechCard number={1} title={t('general.primaryProvider')}>
              <SegmentedControl
                label={t('general.primaryProvider')}
                value={config.provider}
                onChange={(chosen) => edits.setValues({ provider: chosen })}
                choices={[...new Set([...TTS_PROVIDERS, stored.provider])].map((value) => ({
                  value,
                  label: tOr(`providers.${value || 'none'}`, value),
                }))}
              />
              {provider === 'edge' && <p className="text-muted-foreground text-sm">{t('edge.hint')}</p>}
            </SpeechCard>
            {provider && (
              <>
                <ProviderSettingsCard
                  provider={provider}
                  config={config}
                  onChange={change}
                  isChanged={isDirty}
                  save={saveConfig}
                  isSaving={save.isPending}
                  test={test}
                />
                {/* A key can't be used before it is saved. */}
                {hasProviderCredentials(provider, stored) && (
                  <VoiceCards
                    key={provider}
                    provider={provider}
                    config={config}
                    onChange={change}
                    sample={sample}
                    onSample={setSample}
                  />
                )}
              </>
            )}
            <AdvancedSettingsCard config={config} onChange={change} />
            {error && (
              <p role="alert" className="wrap-anywhere text-danger text-sm">
                {error}
              </p>
            )}
            {isDirty && (
              <Button type="button" className="w-fit self-end" loading={save.isPending} onClick={saveConfig}>
                {t(save.isPending ? 'saving' : 'saveChanges')}
              </Button>
            )}
          </>
        )}
      </DataState>
    </div>
  )
}

interface VoiceCardsProps {
  provider: NamedProvider
  config: TtsConfig
  onChange: (config: TtsConfig) => void
  sample: string
  onSample: (text: string) => void
}

function VoiceCards({ provider, config, onChange, sample, onSample }: VoiceCardsProps) {
  const { t } = useTexts('tts')
  const capability = useTtsCapabilities().find((one) => one.provider === provider)
  const { params: schema, models, voices, custom_features: features } = capability ?? {}
  const params = config[provider].params ?? {}
  const setParam = (key: string, value: unknown) =>
    onChange(withSettings(config, provider, { params: { ...params, [key]: value } }))
  const voice = voiceOf(config, provider)
  const model = modelOf(config, provider)
  return (
    <>
      <SpeechCard number={3} title={`${t('voice_label')} & ${t('general.title')}`}>
        <Field label={t('voice_label')}>
          {({ id }) => (
            <VoicePicker
              id={id}
              provider={provider}
              capability={capability}
              value={voice}
              onChange={(chosen) => onChange(withVoice(config, provider, chosen))}
            />
          )}
        </Field>
        {!!models?.length && (
          <SelectField
            label={t('model_label')}
            value={model}
            onChange={(chosen) => onChange(withModel(config, provider, chosen))}
            choices={models}
          />
        )}
        {provider === 'gemini' && features?.multi_speaker && (
          <MultiSpeakerEditor
            speakers={params.speakers ?? []}
            voices={(voices ?? []).map(({ voice_id }) => voice_id)}
            onChange={(speakers) => setParam('speakers', speakers)}
          />
        )}
        {!!schema?.length && <ParamSchemaRenderer schema={schema} value={params} onChange={setParam} />}
      </SpeechCard>
      <SpeechCard number={4} title={t('playground.title')}>
        <TtsPlayground
          provider={provider}
          voiceId={voice}
          modelId={model}
          showAudioTags={!!features?.audio_tags}
          text={sample}
          onText={onSample}
        />
      </SpeechCard>
    </>
  )
}
