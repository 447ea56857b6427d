import type { UseQueryResult } from '@tanstack/react-query'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { Spinner } from '@/foundation/ui/spinner'
import { Textarea } from '@/foundation/ui/textarea'
import type { HeartbeatFieldsProps } from './heartbeat-form-values'

/**
 * Edits the text that every run receives. While it can't be loaded there is no field, because a save would overwrite
 * the stored text.
 */
export function ChecklistField({ form, query }: HeartbeatFieldsProps & { query: UseQueryResult<string> }) {
  const { t } = useTexts('agents')
  const { value, onChange } = form.field('checklist')
  return (
    <section className="flex flex-col gap-2.5">
      <div>
        <h2 className="font-semibold text-base">{t('heartbeat.config.checklist')}</h2>
        <p className="text-muted-foreground text-sm">{t('heartbeat.config.checklistHint')}</p>
      </div>
      <DataState
        query={query}
        skeleton={
          <p aria-hidden className="flex h-48 items-center justify-center gap-2 text-muted-foreground text-sm">
            <Spinner />
            {t('heartbeat.config.checklistLoading')}
          </p>
        }
      >
        {(loaded) => (
          <Textarea
            rows={8}
            className="resize-y font-mono"
            aria-label={t('heartbeat.config.checklist')}
            placeholder={t('heartbeat.config.checklistPlaceholder')}
            spellCheck={false}
            value={value ?? loaded}
            // Undefined if the user has restored the loaded text, so that it isn't saved.
            onChange={({ target }) => onChange(target.value === loaded ? undefined : target.value)}
          />
        )}
      </DataState>
    </section>
  )
}
