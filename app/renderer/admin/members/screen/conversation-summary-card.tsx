import { CircleAlert, CircleCheck, Sparkles } from 'lucide-react'
import { useId, useState } from 'react'
import { Field } from '@/foundation/form/fields'
import { useEdits } from '@/foundation/form/use-edits'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { Input } from '@/foundation/ui/input'
import { RadioGroup, RadioGroupItem } from '@/foundation/ui/radio-group'
import { SettingsRow } from '@/foundation/ui/settings-row'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Spinner } from '@/foundation/ui/spinner'
import { Switch } from '@/foundation/ui/switch'
import {
  type ConversationSummaryForm,
  DEFAULT_CONVERSATION_SUMMARY_SETTINGS,
  SUMMARY_NUMBERS,
  toConversationSummaryForm,
  toConversationSummarySettings,
  wrongSummaryNumber,
} from '../conversation-summary'
import { useConversationSummarySettings } from '../use-conversation-summary-settings'

/** When the workspace has its customers' conversations summarized. */
export function ConversationSummaryCard() {
  const { t } = useTexts('config')
  const { isAdmin, query: cached, save } = useConversationSummarySettings()
  const query = useFreshRecord(cached)
  const settings = query.data ?? DEFAULT_CONVERSATION_SUMMARY_SETTINGS
  const edits = useEdits(toConversationSummaryForm(settings))
  useUnsavedWarning(edits.isDirty)
  const [outcome, setOutcome] = useState<{ isSaved: boolean; problem?: string }>({ isSaved: false })
  const enabledId = useId()
  const showsLoading = useDeferredLoading(!query.data && query.fetchStatus === 'fetching')
  if (!isAdmin) return null

  // Nothing may be saved over settings that nobody has seen.
  const isLocked = !query.data || save.isRunning

  function change(changes: Partial<ConversationSummaryForm>) {
    setOutcome({ isSaved: false })
    edits.change(changes)
  }

  function submit() {
    const wrong = wrongSummaryNumber(edits.values)
    if (wrong) {
      const { name, min, max } = wrong
      const field = t(`runtime.conversationSummary.${name}.label`)
      setOutcome({ isSaved: false, problem: t('runtime.conversationSummary.validationRange', { field, min, max }) })
      return
    }
    setOutcome({ isSaved: false })
    edits.save(() =>
      save.run(toConversationSummarySettings(edits.values)).then(
        () => setOutcome({ isSaved: true }),
        (failure) => {
          console.error('Failed to save conversation summary settings:', failure)
          setOutcome({ isSaved: false, problem: t('runtime.conversationSummary.saveFailed') })
          throw failure
        },
      ),
    )
  }

  return (
    <Card className="max-w-3xl">
      <CardHeader>
        <CardTitle className="flex items-center gap-2">
          <Sparkles aria-hidden className="size-4 text-muted-foreground" />
          {t('runtime.conversationSummary.title')}
        </CardTitle>
        <CardDescription>{t('runtime.conversationSummary.description')}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-5">
        {showsLoading && (
          <div className="flex flex-col gap-2.5">
            <Skeleton className="h-4 w-2/5" />
            <Skeleton className="h-4 w-4/5" />
            <Skeleton className="h-4 w-3/5" />
          </div>
        )}
        {!!query.error && (
          <Alert variant="destructive" icon={<CircleAlert />}>
            <AlertDescription>{t('runtime.conversationSummary.loadFailed')}</AlertDescription>
            <Button
              type="button"
              variant="outline"
              size="sm"
              disabled={query.fetchStatus === 'fetching'}
              onClick={() => query.refetch()}
            >
              {t('retry')}
            </Button>
          </Alert>
        )}
        <SettingsRow
          id={enabledId}
          label={t('runtime.conversationSummary.enabledLabel')}
          hint={t('runtime.conversationSummary.enabledDescription')}
        >
          <Switch
            id={enabledId}
            disabled={isLocked}
            checked={edits.values.enabled}
            onCheckedChange={(enabled) => change({ enabled })}
          />
        </SettingsRow>
        <TriggerMode value={edits.values.mode} disabled={isLocked} onChange={(mode) => change({ mode })} />
        <div className="grid gap-x-6 gap-y-4 sm:grid-cols-2">
          {SUMMARY_NUMBERS.map((number) => {
            const { name, min, max } = number
            const isOther = 'mode' in number && number.mode !== edits.values.mode
            return (
              <SummaryNumberField
                key={name}
                label={t(`runtime.conversationSummary.${name}.label`)}
                description={t(`runtime.conversationSummary.${name}.description`)}
                min={min}
                max={max}
                value={edits.values[name]}
                onChange={(value) => change({ [name]: value })}
                disabled={isLocked || isOther}
              />
            )
          })}
        </div>
        {query.data && (
          <p className="text-muted-foreground text-xs">
            {t(
              query.data.source === 'tenant_override'
                ? 'runtime.conversationSummary.source.tenantOverride'
                : 'runtime.conversationSummary.source.productDefault',
            )}
          </p>
        )}
        {outcome.problem && (
          <Alert variant="destructive" icon={<CircleAlert />}>
            <AlertDescription>{outcome.problem}</AlertDescription>
          </Alert>
        )}
        {outcome.isSaved && (
          <p role="status" className="flex items-center gap-1.5 text-sm text-success [&_svg]:size-4">
            <CircleCheck />
            {t('runtime.conversationSummary.saved')}
          </p>
        )}
        {edits.isDirty && (
          <Button type="button" className="self-end" disabled={isLocked} onClick={submit}>
            {save.isRunning && <Spinner className="text-current" />}
            {t(save.isRunning ? 'saving' : 'save')}
          </Button>
        )}
      </CardContent>
    </Card>
  )
}

interface TriggerModeProps {
  value: ConversationSummaryForm['mode']
  disabled: boolean
  onChange: (mode: ConversationSummaryForm['mode']) => void
}

function TriggerMode({ value, disabled, onChange }: TriggerModeProps) {
  const { t } = useTexts('config')
  const id = useId()
  const modes = [
    { mode: 'message_count', text: 'messageCount' },
    { mode: 'interval', text: 'interval' },
  ] as const
  return (
    <div className="flex flex-col gap-2">
      <span id={id} className="font-medium text-sm">
        {t('runtime.conversationSummary.triggerLabel')}
      </span>
      <RadioGroup aria-labelledby={id} value={value} disabled={disabled} onValueChange={onChange}>
        {modes.map(({ mode, text }) => (
          <div key={mode} className="flex items-start gap-2.5">
            <RadioGroupItem id={`${id}-${mode}`} value={mode} className="mt-0.5" />
            <label htmlFor={`${id}-${mode}`} className="text-sm">
              <span className="block font-medium">{t(`runtime.conversationSummary.mode.${text}.title`)}</span>
              <span className="block text-muted-foreground">
                {t(`runtime.conversationSummary.mode.${text}.description`)}
              </span>
            </label>
          </div>
        ))}
      </RadioGroup>
    </div>
  )
}

interface SummaryNumberFieldProps {
  label: string
  description: string
  min: number
  max: number
  value: string
  onChange: (text: string) => void
  disabled: boolean
}

function SummaryNumberField({ label, description, value, onChange, disabled, ...bounds }: SummaryNumberFieldProps) {
  return (
    <Field label={label} hint={description} disabled={disabled}>
      {(control) => (
        <Input
          {...control}
          {...bounds}
          type="number"
          inputMode="numeric"
          step={1}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}
