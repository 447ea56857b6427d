import { History, Pencil, RotateCw, Trash2 } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { RowActions } from '@/foundation/ui/row-actions'
import type { KnowledgeSource } from '../knowledge-source'

/** The actions for a source. Those that the user isn't allowed to use are undefined. */
export interface SourceTasks {
  open: (source: KnowledgeSource) => void
  update?: (source: KnowledgeSource) => void
  retry?: (source: KnowledgeSource) => Promise<void>
  remove?: (source: KnowledgeSource) => void
}

export function SourceActions({ source, tasks }: { source: KnowledgeSource; tasks: SourceTasks }) {
  const { t } = useTexts('knowledge')
  const { open, update, retry, remove } = tasks
  const needsRetry = ['stale', 'missing', 'failed'].includes(source.status)
  return (
    <RowActions
      actions={[
        update && { label: t('actions.update'), icon: Pencil, onSelect: () => update(source) },
        { label: t('actions.history'), icon: History, onSelect: () => open(source) },
        retry && needsRetry && { label: t('actions.retry'), icon: RotateCw, onSelect: () => retry(source) },
        remove && { label: t('actions.delete'), icon: Trash2, onSelect: () => remove(source), destructive: true },
      ]}
    />
  )
}
