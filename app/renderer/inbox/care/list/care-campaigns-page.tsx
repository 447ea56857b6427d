import { CalendarClock, Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { careCampaignPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type CareCampaign, useCareCampaigns, useDeleteCareCampaign } from '../use-care-campaigns'
import { CampaignTable } from './campaign-table'
import { CreateCampaignDialog } from './create-campaign-dialog'

export function CareCampaignsPage() {
  const { t } = useTexts('customers')
  const navigate = useNavigate()
  const query = useCareCampaigns()
  const remove = useDeleteCareCampaign()
  const creation = useDialog()
  const deletion = useDialog<CareCampaign>()
  const createButton = (label: string) => (
    <Button type="button" onClick={() => creation.open(true)}>
      <Plus />
      {label}
    </Button>
  )
  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('care.title')}
        description={t('care.description')}
        actions={createButton(t('care.create'))}
      />
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={(campaigns) => campaigns.length === 0}
        empty={
          <EmptyState
            icon={CalendarClock}
            title={t('care.emptyTitle')}
            description={t('care.emptyDescription')}
            action={createButton(t('care.createFirst'))}
          />
        }
      >
        {(campaigns) => <CampaignTable campaigns={campaigns} onDelete={deletion.open} />}
      </DataState>
      <CreateCampaignDialog
        key={creation.opening}
        {...creation.dialog}
        onCreated={(id) => navigate(careCampaignPath(id))}
      />
      <ConfirmDialog
        {...deletion.dialog}
        title={t('care.deleteTitle')}
        description={t('care.deleteDescription')}
        confirmLabel={t('care.delete')}
        variant="destructive"
        onConfirm={() => deletion.subject && remove.mutateAsync(deletion.subject.id)}
      />
    </div>
  )
}
