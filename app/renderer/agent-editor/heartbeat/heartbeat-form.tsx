import { Heart, Play } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState } from 'react'
import { ERROR_CODES, LostResponseError } from '@/foundation/connection/api-error'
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
  HEARTBEAT_LINKED_FIELDS,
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
  /** The provider and model of the agent itself, which are used if the heartbeat has none. */
  agentProvider?: string
  agentModel?: string
  /** The workspace whose channels can be selected. The default is the current one. */
  tenantId?: string
  onClose: () => void
}

/** The form starts with the stored settings. When the record is refetched, the user's input stays. */
export function HeartbeatForm({ heartbeat, agentProvider, agentModel, tenantId, onClose }: HeartbeatFormProps) {
  const { t } = useTexts('agents')
  const { agentId, config, toggle, update, test } = heartbeat
  const defaultZone = useDefaultZone()
  const form = useForm<HeartbeatFormValues>(heartbeatFormSchema, toHeartbeatFormValues(config, defaultZone), {
    linkedFields: HEARTBEAT_LINKED_FIELDS,
  })
  const { hbModel } = form.values

  const [storedProviderId] = useState(config?.providerId)
  const providers = useFreshProviders()
  const provider = form.values.hbProvider ?? nameIn(providers.query.data, storedProviderId)
  // `useId` makes every opened form load the text again, since an earlier one may be outdated.
  const checklist = useHeartbeatChecklist(agentId, useId())

  /**
   * The record only contains the provider's id, but a save needs its name. Without the name, the provider would be
   * removed.
   */
  async function nameOfProvider(id: string | undefined): Promise<string> {
    if (!id || providers.query.data) return nameIn(providers.query.data, id)
    const { data, error } = await providers.query.refetch()
    if (data) return nameIn(data, id)
    throw new StepFailure(t('heartbeat.config.providersFailed'), error)
  }

  const save = (typed: HeartbeatFormValues, merge: (stored: HeartbeatFormValues) => HeartbeatFormValues) =>
    update
      .mutateAsync({
        async buildSettings(stored) {
          const values = merge(toHeartbeatFormValues(stored, defaultZone))
          const hbProvider = values.hbProvider ?? (await nameOfProvider(stored?.providerId))
          return toHeartbeatSettings({ ...values, hbProvider }, stored)
        },
        checklist: typed.checklist === checklist.data ? undefined : typed.checklist,
      })
      .catch((failure: unknown) => {
        // The settings may have been saved nevertheless. A `LostResponseError` makes the form compare itself with the
        // stored ones.
        throw failure instanceof StepFailure ? new LostResponseError(ERROR_CODES.INTERNAL, failure.message) : failure
      })

  return (
    <Form form={form} whileSaving="editable" onSubmit={save} onSaved={onClose} className="flex min-w-0 flex-col gap-6">
      <HeartbeatFormHeader enabled={form.values.enabled} />
      <IntervalFields form={form} />
      <SettingsSection
        title={t('heartbeat.config.model')}
        description={t('heartbeat.config.modelHint')}
        layout="fields"
      >
        <ProviderModelSelect
          provider={provider}
          onProviderChange={(name) => form.setValue('hbProvider', name)}
          model={hbModel}
          onModelChange={(model) => {
            form.setValue('hbModel', model)
            // The model belongs to this provider, even if another user saves a different provider in the meantime.
            if (provider) form.setValue('hbProvider', form.getValues().hbProvider ?? provider)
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
      <FormFooter isSaving={form.isSaving} disabled={toggle.isPending || test.isPending} onCancel={onClose}>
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

/** Starts a run with the stored settings, without unsaved edits. */
function TestRunButton({ test, disabled }: Pick<HeartbeatState, 'test'> & { disabled: boolean }) {
  const { t } = useTexts('agents')
  const isSpinning = useMinLoading(test.isPending)
  return (
    <Button type="button" variant="outline" disabled={disabled || isSpinning} onClick={() => test.mutate()}>
      {isSpinning ? <Spinner className="text-current" /> : <Play />}
      {t('heartbeat.config.testRun')}
    </Button>
  )
}

/** Refetches the providers when the form opens, since the cached list may be outdated. */
function useFreshProviders() {
  const providers = useProviders()
  const refresh = useEffectEvent(() => void providers.refresh())
  useEffect(() => refresh(), [])
  return providers
}
