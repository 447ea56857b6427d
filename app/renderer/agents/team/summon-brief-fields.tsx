import { Field, SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { ProviderModelSelect } from '@/resources/providers/provider-model-select'
import { SUMMON_TONES, type SummonForm } from './summon-request'

/** The description of the business, the tone of its agents, and the AI provider that creates them. */
export function SummonBriefFields({ form }: { form: UseFormReturn<SummonForm> }) {
  const { t } = useTexts('import-export')
  return (
    <>
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...form.field('business_name')} required label={t('summon.businessName')} />
        <TextField {...form.field('project_name')} required label={t('summon.projectName')} />
        <TextField {...form.field('industry')} label={t('summon.industry')} />
        <Field label={t('summon.language')} group>
          {() => (
            <SegmentedControl
              label={t('summon.language')}
              value={form.values.language}
              onChange={(language) => form.setValue('language', language)}
              choices={LANGUAGES.map((value) => ({ value, label: value.toUpperCase() }))}
            />
          )}
        </Field>
        <SelectField
          {...form.field('tone')}
          label={t('summon.tone')}
          hint={t('summon.toneHint')}
          placeholder={t('summon.toneSelectPlaceholder')}
          choices={SUMMON_TONES.map(({ value, key }) => ({
            value,
            label: t(`summon.toneOptions.${key}.label`),
            description: t(`summon.toneOptions.${key}.description`),
          }))}
        />
        <TextField {...form.field('goal')} label={t('summon.goal')} placeholder={t('summon.goalPlaceholder')} />
      </div>
      <TextAreaField
        {...form.field('free_text_brief')}
        rows={5}
        label={t('summon.freeTextBrief')}
        placeholder={t('summon.freeTextBriefPlaceholder')}
      />
      <div className="flex flex-col gap-1.5">
        <ProviderModelSelect
          provider={form.values.default_provider}
          onProviderChange={(name) => form.setValue('default_provider', name)}
          model={form.values.default_model}
          onModelChange={(id) => form.setValue('default_model', id)}
          providerLabel={t('summon.executionProvider')}
          modelLabel={t('summon.executionModel')}
          providerPlaceholder={t('summon.executionProviderPlaceholder')}
          modelPlaceholder={t('summon.executionModelPlaceholder')}
          allowCustomModel={false}
          allowManualProviderEntry={false}
          autoSelectFirstProvider={false}
        />
        <p className="text-muted-foreground text-xs">{t('summon.providerModelHint')}</p>
      </div>
    </>
  )
}

const LANGUAGES = ['vi', 'en'] as const
