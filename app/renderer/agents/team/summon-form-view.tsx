import { CircleAlert, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { LoadFailure } from '@/foundation/ui/data-state'
import { RecordHeader } from '@/foundation/ui/record-header'
import { useProviders } from '@/resources/providers/use-providers'
import { SummonBriefFields } from './summon-brief-fields'
import { SummonPreviewList } from './summon-preview-list'
import type { SummonForm } from './summon-request'
import { SummonRolePicker } from './summon-role-picker'
import type { AgentSummon } from './use-agent-summon'

interface SummonFormViewProps {
  form: UseFormReturn<SummonForm>
  summon: AgentSummon
  onReset: () => void
  onPreview: () => void
  onExecute: () => void
}

export function SummonFormView({ form, summon, onReset, onPreview, onExecute }: SummonFormViewProps) {
  const { t } = useTexts('import-export')
  const { providers } = useProviders()
  const { preview, previewError, loadingPreview } = summon
  const { business_name, project_name, selectedRoles, default_provider } = form.values
  const isDescribed = !!business_name.trim() && !!project_name.trim() && selectedRoles.length > 0
  const isReady = isDescribed && providers.length > 0 && !!default_provider.trim()

  return (
    <div className="flex flex-col gap-5">
      <RecordHeader backTo={ROUTES.AGENTS} name={t('summon.title')} details={t('summon.description')} />
      <ProviderNotice />
      <div className="divide-y divide-border rounded-lg border border-border bg-surface">
        <Section>
          <SummonBriefFields form={form} />
        </Section>
        <Section>
          <SummonRolePicker form={form} preview={preview} />
        </Section>
        {(previewError || preview) && (
          <Section>
            {previewError && (
              <Alert variant="destructive" icon={<CircleAlert />}>
                <AlertDescription>{previewError}</AlertDescription>
              </Alert>
            )}
            {preview && <SummonPreviewList preview={preview} />}
          </Section>
        )}
        <div className="flex flex-wrap items-center justify-end gap-2 px-4 py-3 sm:px-5">
          {isDescribed && providers.length > 0 && !isReady && (
            <p className="mr-auto text-muted-foreground text-sm">{t('summon.providerRequired')}</p>
          )}
          <Button type="button" variant="ghost" disabled={loadingPreview} onClick={onReset}>
            {t('summon.resetForm')}
          </Button>
          <Button type="button" variant="outline" disabled={!isReady || loadingPreview} onClick={onPreview}>
            {loadingPreview ? t('summon.previewLoading') : t('summon.preview')}
          </Button>
          <Button type="button" disabled={!isReady || loadingPreview} onClick={onExecute}>
            <Sparkles />
            {t('summon.execute')}
          </Button>
        </div>
      </div>
    </div>
  )
}

function Section({ children }: { children: ReactNode }) {
  return <section className="flex flex-col gap-4 p-4 sm:p-5">{children}</section>
}

/** Without an AI provider, no agents can be created. */
function ProviderNotice() {
  const { t } = useTexts('import-export')
  const { query, providers, loading } = useProviders()
  if (providers.length > 0) return null
  if (query.error) return <LoadFailure error={query.error} retrying={query.isFetching} onRetry={query.refetch} />
  return (
    <Alert tone="warning" icon={<CircleAlert />}>
      <AlertDescription>{loading ? t('summon.providersLoading') : t('summon.noProviders')}</AlertDescription>
    </Alert>
  )
}
