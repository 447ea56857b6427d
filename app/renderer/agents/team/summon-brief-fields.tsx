import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Textarea } from '@/foundation/ui/textarea'
import { ProviderModelSelect } from '@/resources/providers/provider-model-select'
import { SUMMON_TONES, type SummonBrief } from './summon-request'

interface SummonBriefFieldsProps {
  form: SummonBrief
  onChange: (changes: Partial<SummonBrief>) => void
}

/** The business, how its agents speak, and which AI service makes them. */
export function SummonBriefFields({ form, onChange }: SummonBriefFieldsProps) {
  const { t } = useTexts('import-export')
  const id = useId()
  const tone = SUMMON_TONES.find(({ value }) => value === form.tone)
  const textField = (name: 'business_name' | 'project_name' | 'industry' | 'goal') => ({
    id: `${id}-${name}`,
    value: form[name],
    autoComplete: 'off',
    onChange: ({ target }: { target: HTMLInputElement }) => onChange({ [name]: target.value }),
  })

  return (
    <>
      <div className="grid gap-4 sm:grid-cols-2">
        <FormField id={`${id}-business_name`} label={`${t('summon.businessName')} *`}>
          <Input {...textField('business_name')} required />
        </FormField>
        <FormField id={`${id}-project_name`} label={`${t('summon.projectName')} *`}>
          <Input {...textField('project_name')} required />
        </FormField>
        <FormField id={`${id}-industry`} label={t('summon.industry')}>
          <Input {...textField('industry')} />
        </FormField>
        <FormField id={`${id}-language`} label={t('summon.language')} group>
          {/* biome-ignore lint/a11y/useSemanticElements: two buttons that belong together, no fields of a form */}
          <div role="group" aria-labelledby={`${id}-language-label`} className="flex gap-2">
            {LANGUAGES.map((language) => (
              <Button
                key={language}
                type="button"
                variant="outline"
                aria-pressed={form.language === language}
                className="min-w-14 aria-pressed:border-primary aria-pressed:bg-brand-muted aria-pressed:text-brand"
                onClick={() => onChange({ language })}
              >
                {language.toUpperCase()}
              </Button>
            ))}
          </div>
        </FormField>
        <FormField id={`${id}-tone`} label={t('summon.tone')} hint={t('summon.toneHint')}>
          <Select value={form.tone} onValueChange={(value) => onChange({ tone: value })}>
            <SelectTrigger id={`${id}-tone`} aria-describedby={`${id}-tone-note`}>
              <SelectValue placeholder={t('summon.toneSelectPlaceholder')}>
                {tone && t(`summon.toneOptions.${tone.key}.label`)}
              </SelectValue>
            </SelectTrigger>
            <SelectContent>
              {SUMMON_TONES.map(({ value, key }) => (
                <SelectItem key={value} value={value}>
                  <span className="flex flex-col py-0.5">
                    <span className="font-medium">{t(`summon.toneOptions.${key}.label`)}</span>
                    <span className="text-muted-foreground text-xs">{t(`summon.toneOptions.${key}.description`)}</span>
                  </span>
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
        <FormField id={`${id}-goal`} label={t('summon.goal')}>
          <Input {...textField('goal')} placeholder={t('summon.goalPlaceholder')} />
        </FormField>
      </div>
      <FormField id={`${id}-brief`} label={t('summon.freeTextBrief')}>
        <Textarea
          id={`${id}-brief`}
          rows={5}
          className="resize-y"
          placeholder={t('summon.freeTextBriefPlaceholder')}
          value={form.free_text_brief}
          onChange={({ target }) => onChange({ free_text_brief: target.value })}
        />
      </FormField>
      <div className="flex flex-col gap-1.5">
        <ProviderModelSelect
          provider={form.default_provider}
          onProviderChange={(default_provider) => onChange({ default_provider })}
          model={form.default_model}
          onModelChange={(default_model) => onChange({ default_model })}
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
