import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { TTS_AUTO_MODES, TTS_REPLY_MODES, type TtsConfig } from '../tts-config'

interface AdvancedSettingsCardProps {
  config: TtsConfig
  onChange: (config: TtsConfig) => void
}

/** Which replies are spoken, and the limits for that. */
export function AdvancedSettingsCard({ config, onChange }: AdvancedSettingsCardProps) {
  const { t, tOr } = useTexts('tts')
  return (
    <section className="rounded-lg border border-border bg-surface px-4 py-3">
      <Disclosure label={t('advanced.title')} defaultOpen>
        <div className="flex flex-col gap-4">
          <div className="flex flex-col gap-1.5">
            <span className="font-medium text-sm">{t('general.autoApplyMode')}</span>
            <SegmentedControl
              label={t('general.autoApplyMode')}
              value={config.auto}
              onChange={(auto) => onChange({ ...config, auto })}
              choices={TTS_AUTO_MODES.map((value) => ({
                value,
                label: t(`autoModes.${value}`),
                hint: t(`autoModes.${value}Desc`),
              }))}
            />
            <p className="text-muted-foreground text-xs">{tOr(`autoModes.${config.auto}Desc`, '')}</p>
          </div>
          <div className="flex flex-col gap-1.5">
            <span className="font-medium text-sm">{t('general.replyMode')}</span>
            <SegmentedControl
              label={t('general.replyMode')}
              value={config.mode}
              onChange={(mode) => onChange({ ...config, mode })}
              choices={TTS_REPLY_MODES.map((value) => ({
                value,
                label: t(`replyModes.${value}`),
                hint: t(`replyModes.${value}Desc`),
              }))}
            />
          </div>
          <div className="grid items-start gap-4 sm:grid-cols-2">
            <NumberField
              label={t('general.maxTextLength')}
              min={10}
              value={config.max_length}
              onChange={(length = 0) => onChange({ ...config, max_length: length })}
            />
            <NumberField
              label={t('general.timeout')}
              min={1000}
              max={300_000}
              value={config.timeout_ms}
              onChange={(timeout = 0) => onChange({ ...config, timeout_ms: timeout })}
            />
          </div>
        </div>
      </Disclosure>
    </section>
  )
}
