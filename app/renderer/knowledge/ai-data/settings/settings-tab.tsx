import { RotateCcw } from 'lucide-react'
import { NumberField } from '@/foundation/form/number-field'
import { type UseFormReturn, useForm } from '@/foundation/form/use-form'
import { formatBytes } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { type LoadedData, LoadFailure } from '@/foundation/ui/data-state'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'
import { AI_DATA_DEFAULT_LIMITS, AI_DATA_LIMITS, type AIDataSettings, type AIDataSettingsResponse } from '../ai-data'
import type { AIDataMutations } from '../use-ai-data-mutations'

/** The form for the workspace's limits. Called by the page, so that edits survive a visit to another tab. */
export function useSettingsEdits(query: LoadedData<AIDataSettingsResponse>) {
  return useForm<AIDataSettings>(undefined, query.data?.settings ?? DEFAULT_SETTINGS)
}

const DEFAULT_SETTINGS: AIDataSettings = { ...AI_DATA_DEFAULT_LIMITS, source: 'product_default' }

/** "10 GB" is easier to read than 10737418240. */
function inLargeUnits(bytes: number) {
  return bytes >= 1024 && formatBytes(bytes).replace('.0 ', ' ')
}

interface SettingsTabProps {
  query: LoadedData<AIDataSettingsResponse>
  edits: UseFormReturn<AIDataSettings>
  mutations: AIDataMutations
}

export function SettingsTab({ query, edits, mutations }: SettingsTabProps) {
  const { t } = useTexts('ai-data')
  const { settingsSave, settingsReset } = mutations
  const { data, error } = query
  const names = AI_DATA_LIMITS.filter((limit) => edits.dirtyFields.includes(limit)).map((limit) =>
    t(`settings.fields.${limit}`),
  )

  /** A successful reset discards the edits made before it. If it fails, they are kept and a toast shows the error. */
  function reset() {
    const before = edits.getValues()
    return settingsReset.mutateAsync().then(
      () => edits.discardEdits(before),
      () => {},
    )
  }

  return (
    <div className="flex flex-col gap-4">
      {!!error && !data && (
        <LoadFailure error={error} retrying={query.fetchStatus === 'fetching'} onRetry={() => query.refetch()} />
      )}
      <SettingsSection
        title={t('settings.title')}
        description={t('settings.description')}
        action={
          <Button type="button" variant="outline" onClick={reset}>
            <RotateCcw />
            {t('actions.resetSettings')}
          </Button>
        }
      >
        {AI_DATA_LIMITS.map((limit) => (
          <NumberField
            key={limit}
            row
            {...edits.field(limit)}
            onChange={(value = 0) => edits.setValues({ [limit]: value })}
            label={t(`settings.fields.${limit}`)}
            hint={limit.includes('bytes') && inLargeUnits(edits.values[limit])}
          />
        ))}
      </SettingsSection>
      <div className="flex flex-wrap gap-x-6 gap-y-1 rounded-lg border border-border border-dashed px-4 py-3 text-muted-foreground text-sm">
        <span>{t('settings.source', { source: data?.settings?.source || 'product_default' })}</span>
        <span>{t('settings.overQuota', { overQuota: t(data?.over_quota ? 'common:yes' : 'common:no') })}</span>
      </div>
      <StickySaveBar
        unsaved={names}
        saveFailed={edits.saveFailed}
        label={t('actions.saveSettings')}
        saving={edits.isSaving}
        // Until the stored limits have loaded, saving would overwrite them with the defaults.
        disabled={!edits.isDirty || !data?.settings}
        onSave={() => edits.saveInPlace((_, merge) => settingsSave.mutateAsync(merge))}
      />
    </div>
  )
}
