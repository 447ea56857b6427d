import { useEffect, useEffectEvent, useId, useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Combobox } from '@/foundation/ui/combobox'
import { InfoLabel } from '@/foundation/ui/info-label'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { buildCodexPoolMembership } from './codex-pools'
import { useProviderModels, useProviders, useProviderVerification } from './use-providers'

export interface ProviderModelSelectProps {
  /** A provider's `name`; empty for none. */
  provider: string
  onProviderChange: (name: string) => void
  /** A model's id; empty for none. */
  model: string
  onModelChange: (id: string) => void
  providerLabel?: string
  modelLabel?: string
  /** Also the label of the empty option. */
  providerPlaceholder?: string
  modelPlaceholder?: string
  /** Adds an empty option. Changing the provider then keeps the model. */
  allowEmpty?: boolean
  /** Shows a button that checks whether the provider can serve the model. */
  showVerify?: boolean
  allowCustomModel?: boolean
  autoSelectFirstProvider?: boolean
  /** Lets the user type the name of a provider if there are none to choose from. */
  allowManualProviderEntry?: boolean
  autoSelectFirstModel?: boolean
}

/** Selects a provider and one of its models. Both are controlled by the form. */
export function ProviderModelSelect({
  provider,
  onProviderChange,
  model,
  onModelChange,
  providerLabel,
  modelLabel,
  providerPlaceholder,
  modelPlaceholder,
  allowEmpty = false,
  showVerify = false,
  allowCustomModel = true,
  autoSelectFirstProvider = true,
  allowManualProviderEntry = true,
  autoSelectFirstModel = false,
}: ProviderModelSelectProps) {
  const { t } = useTexts('common')
  const id = useId()
  const { providers } = useProviders()
  const { membersByOwner, ownerByMember } = buildCodexPoolMembership(providers)
  const offered = providers.filter((one) => one.enabled && !ownerByMember.has(one.name))
  const providerId = provider ? offered.find((one) => one.name === provider)?.id : undefined
  const { models, loading } = useProviderModels(providerId)

  const firstProvider = autoSelectFirstProvider && !allowEmpty && !provider ? offered[0]?.name : undefined
  const chooseProvider = useEffectEvent(onProviderChange)
  useEffect(() => {
    if (firstProvider) chooseProvider(firstProvider)
  }, [firstProvider])

  const firstModel = autoSelectFirstModel && !model ? models[0]?.id : undefined
  const filledFor = useRef<string>(undefined)
  const chooseModel = useEffectEvent(onModelChange)
  useEffect(() => {
    if (!firstModel || !providerId || filledFor.current === providerId) return
    filledFor.current = providerId
    chooseModel(firstModel)
  }, [firstModel, providerId])

  function changeProvider(name: string) {
    onProviderChange(name)
    if (!allowEmpty) onModelChange('')
  }

  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <div className="flex min-w-0 flex-col gap-1.5">
        <InfoLabel field={`${id}-provider`} tip={t('providerTip')}>
          {providerLabel ?? t('provider')}
        </InfoLabel>
        {offered.length ? (
          <Select value={provider} onValueChange={changeProvider}>
            <SelectTrigger id={`${id}-provider`} aria-describedby={`${id}-provider-tip`}>
              <SelectValue placeholder={providerPlaceholder ?? t('selectProvider')} />
            </SelectTrigger>
            <SelectContent>
              {allowEmpty && <SelectItem value="">{providerPlaceholder || t('providers:list.auto')}</SelectItem>}
              {offered.map((one) => (
                <SelectItem key={one.id} value={one.name}>
                  <span className="truncate">{one.display_name || one.name}</span>
                  {membersByOwner.has(one.name) && <Badge variant="secondary">{t('providers:list.poolBadge')}</Badge>}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        ) : (
          <Input
            id={`${id}-provider`}
            aria-describedby={`${id}-provider-tip`}
            value={provider}
            onChange={({ target }) => changeProvider(target.value)}
            placeholder={t('noProvidersConfigured')}
            disabled={!allowManualProviderEntry}
          />
        )}
      </div>
      <div className="flex min-w-0 flex-col gap-1.5">
        <InfoLabel field={`${id}-model`} tip={t('modelTip')}>
          {modelLabel ?? t('model')}
        </InfoLabel>
        <div className="flex flex-wrap gap-2">
          <div className="min-w-0 flex-1">
            <Combobox
              id={`${id}-model`}
              aria-describedby={`${id}-model-tip`}
              value={model}
              onChange={onModelChange}
              options={models.map((one) => ({ value: one.id, label: one.name || one.id }))}
              allowCustom={allowCustomModel}
              customLabel={t('useCustomModel')}
              placeholder={loading ? t('loadingModels') : modelPlaceholder || t('enterOrSelectModel')}
            />
          </div>
          {/* The key resets the result when the provider or the model changes. */}
          {showVerify && <ModelCheck key={`${provider}\n${model}`} providerId={providerId} model={model.trim()} />}
        </div>
      </div>
    </div>
  )
}

function ModelCheck({ providerId, model }: { providerId: string | undefined; model: string }) {
  const { t } = useTexts('common')
  const { verify, verifying, result } = useProviderVerification()
  return (
    <>
      <Button
        type="button"
        variant="outline"
        disabled={!providerId || !model || verifying}
        onClick={() => providerId && verify(providerId, model)}
      >
        {verifying ? '...' : t('check')}
      </Button>
      {result && (
        <p role="status" className={cn('w-full text-xs', result.valid ? 'text-success' : 'text-danger')}>
          {result.valid ? t('modelVerified') : result.error || t('verificationFailed')}
        </p>
      )}
    </>
  )
}
