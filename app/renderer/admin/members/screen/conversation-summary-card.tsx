import { CircleAlert, CircleCheck } from 'lucide-react'
import { type SyntheticEvent, useId, useState } from 'react'
import { LostResponseError } from '@/foundation/connection/api-error'
import { Field, SwitchField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { RadioGroup, RadioGroupItem } from '@/foundation/ui/radio-group'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import {
  type CheckedConversationSummary,
  type ConversationSummaryForm,
  type ConversationSummarySettings,
  conversationSummarySchema,
  SUMMARY_NUMBERS,
  toConversationSummaryForm,
  toConversationSummarySettings,
} from '../conversation-summary'
import { type SaveConversationSummary, useConversationSummarySettings } from '../use-conversation-summary-settings'

/** The workspace's settings for automatic conversation summaries. */
export function ConversationSummaryCard() {
  const { t } = useTexts('config')
  const { isAdmin, query, save } = useConversationSummarySettings()
  const loaded = useFreshRecord(query)
  if (!isAdmin) return null
  return (
    <div className="max-w-3xl">
      <SettingsSection
        title={t('runtime.conversationSummary.title')}
        description={t('runtime.conversationSummary.description')}
        layout="fields"
      >
        {/* The form only opens with loaded settings. Otherwise it could overwrite the stored ones with defaults. */}
        <DataState query={loaded} skeleton={<FormSkeleton />} errorTitle={t('runtime.conversationSummary.loadFailed')}>
          {(settings) => <SummaryForm settings={settings} save={save} />}
        </DataState>
      </SettingsSection>
    </div>
  )
}

interface SummaryFormProps {
  settings: ConversationSummarySettings
  save: SaveConversationSummary
}

function SummaryForm({ settings, save }: SummaryFormProps) {
  const { t } = useTexts('config')
  const edits = useForm<ConversationSummaryForm, CheckedConversationSummary>(
    conversationSummarySchema,
    toConversationSummaryForm(settings),
  )
  useUnsavedWarning(edits.isDirty, { isSaving: edits.isSaving })
  const [outcome, setOutcome] = useState<'saved' | 'failed'>()
  const isIdle = !edits.isSaving && !edits.isDirty

  function submit(event: SyntheticEvent) {
    event.preventDefault()
    if (edits.isSaving || !edits.isDirty) return
    setOutcome(undefined)
    void edits.saveInPlace((_, merge) =>
      save
        .mutateAsync((stored) => toConversationSummarySettings(merge(toConversationSummaryForm(stored))))
        .then(
          () => setOutcome('saved'),
          (error) => {
            console.error('Failed to save conversation summary settings:', error)
            // After a lost response the settings may have been saved. A toast has already explained that.
            if (!(error instanceof LostResponseError)) setOutcome('failed')
            throw error
          },
        ),
    )
  }

  return (
    <form noValidate onSubmit={submit}>
      <div className="flex flex-col gap-4">
        <SwitchField
          {...edits.field('enabled')}
          label={t('runtime.conversationSummary.enabledLabel')}
          hint={t('runtime.conversationSummary.enabledDescription')}
        />
        <TriggerMode {...edits.field('mode')} />
        <div className="grid items-start gap-x-6 gap-y-4 sm:grid-cols-2">
          {SUMMARY_NUMBERS.map((number) => (
            <NumberField
              key={number.name}
              {...edits.field(number.name)}
              label={t(`runtime.conversationSummary.${number.name}.label`)}
              hint={t(`runtime.conversationSummary.${number.name}.description`)}
              min={number.min}
              max={number.max}
              disabled={'mode' in number && number.mode !== edits.values.mode}
            />
          ))}
        </div>
      </div>
      <p className="mt-4 text-muted-foreground text-xs">
        {t(
          settings.source === 'tenant_override'
            ? 'runtime.conversationSummary.source.tenantOverride'
            : 'runtime.conversationSummary.source.productDefault',
        )}
      </p>
      {outcome === 'failed' && !edits.isSaving && (
        <Alert variant="destructive" icon={<CircleAlert />} className="mt-4">
          <AlertDescription>{t('runtime.conversationSummary.saveFailed')}</AlertDescription>
        </Alert>
      )}
      {outcome === 'saved' && isIdle && (
        <p role="status" className="mt-4 flex items-center gap-1.5 text-sm text-success [&_svg]:size-4">
          <CircleCheck />
          {t('runtime.conversationSummary.saved')}
        </p>
      )}
      {edits.isDirty && (
        <div className="mt-4 flex justify-end">
          <Button type="submit" loading={edits.isSaving}>
            {t(edits.isSaving ? 'saving' : 'save')}
          </Button>
        </div>
      )}
    </form>
  )
}

interface TriggerModeProps {
  value: ConversationSummaryForm['mode']
  onChange: (mode: ConversationSummaryForm['mode']) => void
}

function TriggerMode({ value, onChange }: TriggerModeProps) {
  const { t } = useTexts('config')
  const group = useId()
  const modes = [
    { mode: 'message_count', text: 'messageCount' },
    { mode: 'interval', text: 'interval' },
  ] as const
  return (
    <Field group label={t('runtime.conversationSummary.triggerLabel')}>
      {({ id }) => (
        <RadioGroup aria-labelledby={`${id}-label`} value={value} onValueChange={onChange}>
          {modes.map(({ mode, text }) => (
            <div key={mode} className="flex items-start gap-2.5">
              <RadioGroupItem id={`${group}-${mode}`} value={mode} className="mt-0.5" />
              <label htmlFor={`${group}-${mode}`} className="text-sm">
                <span className="block font-medium">{t(`runtime.conversationSummary.mode.${text}.title`)}</span>
                <span className="block text-muted-foreground">
                  {t(`runtime.conversationSummary.mode.${text}.description`)}
                </span>
              </label>
            </div>
          ))}
        </RadioGroup>
      )}
    </Field>
  )
}
