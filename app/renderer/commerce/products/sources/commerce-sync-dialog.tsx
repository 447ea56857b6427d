import { Activity, Plus } from 'lucide-react'
import { useState } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DialogFooter } from '@/foundation/ui/dialog'
import { EmptyState } from '@/foundation/ui/empty-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { useCommerceSources } from '../use-commerce-sources'
import { SourceCard } from './source-card'
import { SourceForm } from './source-form'

interface CommerceSyncDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Lists the external shops that send prices and stock to the catalogue. */
export function CommerceSyncDialog({ open, onOpenChange }: CommerceSyncDialogProps) {
  const { t } = useTexts('product-catalog')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      className="max-h-[85dvh]"
      icon={Activity}
      title={t('commerce.drawerTitle')}
      description={t('commerce.drawerDescription')}
    >
      <Sources />
      <DialogFooter>
        <Button type="button" variant="outline" onClick={() => onOpenChange(false)}>
          {t('actions.cancel')}
        </Button>
      </DialogFooter>
    </TitledDialog>
  )
}

function Sources() {
  const { t } = useTexts('product-catalog')
  const { canManage } = useRights()
  const query = useCommerceSources()
  const [isAdding, setAdding] = useState<boolean>()
  return (
    <>
      <div className="flex min-h-control flex-wrap items-center justify-between gap-2">
        <span className="text-muted-foreground text-sm tabular-nums">
          {query.data && t('commerce.sources', { count: query.data.length })}
        </span>
        {canManage && !isAdding && (
          // After the form is closed, the focus returns to this button.
          <Button type="button" variant="outline" autoFocus={isAdding === false} onClick={() => setAdding(true)}>
            <Plus />
            {t('commerce.addSource')}
          </Button>
        )}
      </div>
      {isAdding && <SourceForm onClose={() => setAdding(false)} />}
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={2} />}
        errorTitle={t('states.error')}
        isEmpty={(sources) => sources.length === 0}
        empty={<EmptyState icon={Activity} title={t('commerce.empty')} description={t('commerce.emptyDescription')} />}
      >
        {(sources) => (
          <ul className="grid gap-3 sm:grid-cols-2">
            {sources.map((source) => (
              <SourceCard key={source.source_id} source={source} />
            ))}
          </ul>
        )}
      </DataState>
    </>
  )
}
