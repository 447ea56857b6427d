import { Heart, Play } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState } from 'react'
import { ERROR_CODES, LostAnswer } from '@/foundation/connection/api-error'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { Spinner } from '@/foundation/ui/spinner'
import { ProviderModelSelect } from '@/resources/providers/provider-model-select'
import { type Provider, useProviders } from '@/resources/providers/use-providers'
import { ChecklistField } from './checklist-field'
import { DeliveryFields } from './delivery-fields'
import {
  HEARTBEAT_TOGETHER,
  type HeartbeatFormValues,
  heartbeatFormSchema,
  toHeartbeatFormValues,
  toHeartbeatSettings,
} from './heartbeat-form-values'
import { AdvancedFields, IntervalFields } from './run-fields'
import { ScheduleFields, useDefaultZone } from './schedule-fields'
import { type HeartbeatState, StepFailure, useHeartbeatChecklist } from './use-heartbeat'

export interface HeartbeatFormProps {
  heartbeat: HeartbeatState
  /** The agent's own, which hold while the heartbeat names none. */
  agentProvider?: string
  agentModel?: string
  /** The workspace whose channels are offered; without it the connection's own. */
  tenantId?: string
  onClose: () => void
}

/** Filled from the record it opens with; records that arrive later leave what was typed alone. */
export function HeartbeatForm({ heartbeat, agentProvider, agentModel, tenantId, onClose }: HeartbeatFormProps) {
  const { t } = useTexts('agents')
  const { agentId, config, toggle, update, test } = heartbeat
  const defaultZone = useDefaultZone()
  const form = useForm<HeartbeatFormValues>(heartbeatFormSchema, toHeartbeatFormValues(config, defaultZone), {
    together: HEARTBEAT_TOGETHER,
  })
  const { hbModel } = form.values

  const [storedProviderId] = useState(config?.providerId)
  const providers = useFreshProviders()
  const provider = form.values.hbProvider ?? nameIn(providers.query.data, storedProviderId)
  // A text of this opening alone: one from before may be out of date.
  const checklist = useHeartbeatChecklist(agentId, useId())

  /** A stored provider goes by a name that only the list knows. Sent without it, it would be cleared. */
  async function nameOfProvider(id: string | undefined): Promise<string> {
    if (!id || providers.query.data) return nameIn(providers.query.data, id)
    const { data, error } = await providers.query.refetch()
    if (data) return nameIn(data, id)
    throw new StepFailure(t('heartbeat.config.providersFailed'), error)
  }

  const store = (typed: HeartbeatFormValues, over: (stored: HeartbeatFormValues) => HeartbeatFormValues) =>
    update
      .run({
        async settingsOver(stored) {
          const values = over(toHeartbeatFormValues(stored, defaultZone))
          const hbProvider = values.hbProvider ?? (await nameOfProvider(stored?.providerId))
          return toHeartbeatSettings({ ...values, hbProvider }, stored)
        },
        checklist: typed.checklist === checklist.data ? undefined : typed.checklist,
      })
      .catch((failure: unknown) => {
        // The settings may be stored all the same. The form finds that out as after a lost answer.
        throw failure instanceof StepFailure ? new LostAnswer(ERROR_CODES.INTERNAL, failure.message) : failure
      })

  return (
    <Form form={form} takes="edits" onSubmit={store} onSaved={onClose} className="flex min-w-0 flex-col gap-6">
      <HeartbeatFormHeader enabled={form.values.enabled} />
      <IntervalFields form={form} />
      <SettingsSection
        title={t('heartbeat.config.model')}
        description={t('heartbeat.config.modelHint')}
        layout="fields"
      >
        <ProviderModelSelect
          provider={provider}
          onProviderChange={(name) => form.set('hbProvider', name)}
          model={hbModel}
          onModelChange={(model) => {
            form.set('hbModel', model)
            // It was chosen for this provider, whatever somebody else stores meanwhile.
            if (provider) form.set('hbProvider', form.getValues().hbProvider ?? provider)
          }}
          providerPlaceholder={agentProvider ? `(${agentProvider})` : t('heartbeat.config.agentDefault')}
          modelPlaceholder={agentModel ? `(${agentModel})` : t('heartbeat.config.agentDefault')}
          allowEmpty
          showVerify={provider !== '' && hbModel !== ''}
        />
      </SettingsSection>
      <DeliveryFields form={form} agentId={agentId} tenantId={tenantId} />
      <ScheduleFields form={form} defaultZone={defaultZone} />
      <AdvancedFields form={form} />
      <ChecklistField form={form} query={checklist} />
      <FormFooter isSaving={form.isSaving} disabled={toggle.isRunning || test.isRunning} onCancel={onClose}>
        <TestRunButton test={test} disabled={form.isSaving} />
      </FormFooter>
    </Form>
  )
}

export function HeartbeatFormHeader({ enabled }: { enabled?: boolean }) {
  const { t } = useTexts('agents')
  return (
    <DialogHeader>
      <DialogTitle className="flex flex-wrap items-center gap-2">
        <Heart aria-hidden className="size-4 text-danger" />
        {t('heartbeat.config.title')}
        {enabled !== undefined && (
          <Badge variant={enabled ? 'success' : 'secondary'}>
            {enabled ? t('heartbeat.config.on') : t('heartbeat.config.off')}
          </Badge>
        )}
      </DialogTitle>
    </DialogHeader>
  )
}

function nameIn(providers: Provider[] | undefined, providerId: string | undefined): string {
  return providers?.find(({ id }) => id === providerId)?.name ?? ''
}

/** Runs what is stored, not what was typed since. */
function TestRunButton({ test, disabled }: Pick<HeartbeatState, 'test'> & { disabled: boolean }) {
  const { t } = useTexts('agents')
  const isSpinning = useMinLoading(test.isRunning)
  return (
    <Button type="button" variant="outline" disabled={disabled || isSpinning} onClick={() => test.start()}>
      {isSpinning ? <Spinner className="text-current" /> : <Play />}
      {t('heartbeat.config.testRun')}
    </Button>
  )
}

/** The providers as they are now, whatever an earlier screen has loaded. */
function useFreshProviders() {
  const providers = useProviders()
  const refresh = useEffectEvent(() => void providers.refresh())
  useEffect(() => refresh(), [])
  return providers
}
