import type { UseQueryResult } from '@tanstack/react-query'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { Spinner } from '@/foundation/ui/spinner'
import { Textarea } from '@/foundation/ui/textarea'
import { FormSection } from './form-section'

interface ChecklistFieldProps {
  query: UseQueryResult<string>
  /** What was typed; without it the loaded text shows. */
  value: string | undefined
  onChange: (text: string) => void
}

/** The text that every run receives. One that couldn't be loaded offers nothing that could be written over it. */
export function ChecklistField({ query, value, onChange }: ChecklistFieldProps) {
  const { t } = useTexts('agents')
  return (
    <FormSection title={t('heartbeat.config.checklist')} hint={t('heartbeat.config.checklistHint')}>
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
            onChange={({ target }) => onChange(target.value)}
          />
        )}
      </DataState>
    </FormSection>
  )
}
