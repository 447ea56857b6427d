import { useQuery } from '@tanstack/react-query'
import { Heart, Play } from 'lucide-react'
import { type FormEvent, useEffect, useEffectEvent, useId, useState } from 'react'
import { isValidTimezone } from '@/foundation/format/time-zones'
import { useMinLoading } from '@/foundation/hooks/use-min-loading'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { Spinner } from '@/foundation/ui/spinner'
import { ProviderModelSelect } from '@/resources/providers/provider-model-select'
import { type Provider, useProviders } from '@/resources/providers/use-providers'
import { ChecklistField } from './checklist-field'
import { DeliveryFields } from './delivery-fields'
import { FormSection } from './form-section'
import type { HeartbeatConfigDialogProps } from './heartbeat-config-dialog'
import {
  type HeartbeatFormValues,
  refusedNumbers,
  toHeartbeatFormValues,
  toHeartbeatSettings,
} from './heartbeat-form-values'
import { AdvancedFields, IntervalFields } from './run-fields'
import { ScheduleFields, useDefaultZone } from './schedule-fields'

interface HeartbeatFormProps extends Omit<HeartbeatConfigDialogProps, 'open' | 'onOpenChange'> {
  isStoring: boolean
  /** Told what is being stored, to close when it went through. */
  onStore: (storing: Promise<void>) => void
  onCancel: () => void
}

/** Filled from the record it opens with; records that arrive later leave what was typed alone. */
export function HeartbeatForm({ config, agentProvider, agentModel, tenantId, ...heartbeat }: HeartbeatFormProps) {
  const { t } = useTexts('agents', 'common')
  const { saving, isStoring } = heartbeat
  const defaultZone = useDefaultZone()
  const [storedProviderId] = useState(config?.providerId)
  const [stored] = useState(() => toHeartbeatFormValues(config, defaultZone))
  const [values, setValues] = useState(stored)
  const change = (changes: Partial<HeartbeatFormValues>) => setValues((current) => ({ ...current, ...changes }))
  const [isRefused, setRefused] = useState(false)
  const refused = isRefused ? refusedNumbers(values) : []

  const providers = useFreshProviders()
  const storedNameIn = (list?: Provider[]) => list?.find(({ id }) => id === storedProviderId)?.name ?? ''
  const provider = values.hbProvider ?? storedNameIn(providers.query.data)

  const checklist = useQuery({
    // A text of this opening alone: one from before may be out of date.
    queryKey: ['heartbeat-checklist', useId()],
    queryFn: heartbeat.getChecklist,
    staleTime: Number.POSITIVE_INFINITY,
  })
  const newChecklist = values.checklist === checklist.data ? undefined : values.checklist
  useUnsavedWarning(JSON.stringify({ ...values, checklist: newChecklist }) !== JSON.stringify(stored))

  /** A stored provider goes by a name that only the list knows. Sent without it, it would be cleared. */
  async function providerName(): Promise<string> {
    if (values.hbProvider !== undefined || !storedProviderId || providers.query.data) return provider
    const { data, error } = await providers.query.refetch()
    if (data) return storedNameIn(data)
    toast.error(t('heartbeat.config.providersFailed'), error)
    throw error
  }

  async function store() {
    await heartbeat.update(toHeartbeatSettings({ ...values, hbProvider: await providerName() }))
    if (newChecklist !== undefined) {
      await heartbeat.setChecklist(newChecklist).catch((error) => {
        toast.error(t('heartbeat.config.checklistFailed'), error)
        throw error
      })
    }
    await heartbeat.refresh()
  }

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const [problem] = refusedNumbers(values)
    setRefused(problem !== undefined)
    if (problem) leadTo(event.currentTarget.elements.namedItem(problem))
    else if (values.timezone && !isValidTimezone(values.timezone)) toast.error(t('heartbeat.config.invalidTimezone'))
    else heartbeat.onStore(store())
  }

  return (
    <form noValidate onSubmit={submit} className="flex min-w-0 flex-col gap-6">
      <HeartbeatFormHeader enabled={values.enabled} />
      <IntervalFields values={values} onChange={change} refused={refused} />
      <FormSection title={t('heartbeat.config.model')} hint={t('heartbeat.config.modelHint')}>
        <ProviderModelSelect
          provider={provider}
          onProviderChange={(hbProvider) => change({ hbProvider })}
          model={values.hbModel}
          onModelChange={(hbModel) => change({ hbModel })}
          providerPlaceholder={agentProvider ? `(${agentProvider})` : t('heartbeat.config.agentDefault')}
          modelPlaceholder={agentModel ? `(${agentModel})` : t('heartbeat.config.agentDefault')}
          allowEmpty
          showVerify={provider !== '' && values.hbModel !== ''}
        />
      </FormSection>
      <DeliveryFields values={values} onChange={change} fetchTargets={heartbeat.fetchTargets} tenantId={tenantId} />
      <ScheduleFields values={values} onChange={change} defaultZone={defaultZone} />
      <AdvancedFields values={values} onChange={change} refused={refused} />
      <ChecklistField query={checklist} value={values.checklist} onChange={(text) => change({ checklist: text })} />
      <DialogFooter>
        <TestRunButton disabled={saving || isStoring} onRun={heartbeat.test} />
        <Button type="button" variant="outline" disabled={isStoring} onClick={heartbeat.onCancel}>
          {t('common:cancel')}
        </Button>
        <Button type="submit" disabled={saving || isStoring}>
          {isStoring && <Spinner className="text-current" />}
          {isStoring ? t('common:saving') : t('common:save')}
        </Button>
      </DialogFooter>
    </form>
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

function TestRunButton({ disabled, onRun }: { disabled: boolean; onRun: () => Promise<void> }) {
  const { t } = useTexts('agents')
  const [isRunning, setRunning] = useState(false)
  const isSpinning = useMinLoading(isRunning)
  return (
    <Button
      type="button"
      variant="outline"
      className="mr-auto"
      disabled={disabled || isSpinning}
      onClick={() => {
        setRunning(true)
        onRun().finally(() => setRunning(false))
      }}
    >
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

/** A refused field may lie in the closed part of the form. */
function leadTo(field: Element | RadioNodeList | null) {
  if (!(field instanceof HTMLElement)) return
  field.closest('details')?.setAttribute('open', '')
  field.focus()
}
