import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { Link, Navigate, useParams } from 'react-router'
import { isNotFound } from '@/foundation/connection/api-error'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { BackLink } from '@/foundation/ui/back-link'
import { buttonClasses } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DetailSkeleton } from '@/foundation/ui/detail-skeleton'
import { EmptyState } from '@/foundation/ui/empty-state'
import { useCareCampaign, useDeleteCareCampaign } from '../use-care-campaigns'
import { CareCampaignEditor } from './care-campaign-editor'

export function CareCampaignPage() {
  const { id = '' } = useParams()
  return <CampaignOrRedirect key={id} id={id} />
}

function CampaignOrRedirect({ id }: { id: string }) {
  const [isDeleted, setDeleted] = useState(false)
  // `flushSync` unmounts the editor before the refetch, which would fail for the deleted campaign.
  const remove = useDeleteCareCampaign(() => flushSync(() => setDeleted(true)))
  if (isDeleted) return <Navigate to={ROUTES.CUSTOMER_CARE_CAMPAIGNS} replace />
  return <CampaignLoader id={id} onDelete={() => remove.mutateAsync(id)} />
}

function CampaignLoader({ id, onDelete }: { id: string; onDelete: () => Promise<unknown> }) {
  const query = useFreshRecord(useCareCampaign(id))
  if (query.data) return <CareCampaignEditor campaign={query.data} onDelete={onDelete} />
  if (query.isSuccess || isNotFound(query.error)) return <MissingCampaign />
  return (
    <div className="flex flex-col gap-3">
      <BackLink to={ROUTES.CUSTOMER_CARE_CAMPAIGNS} />
      <DataState query={query} skeleton={<DetailSkeleton tabs={2} />}>
        {() => null}
      </DataState>
    </div>
  )
}

function MissingCampaign() {
  const { t } = useTexts('customers')
  return (
    <EmptyState
      icon={CircleAlert}
      title={t('care.detail.notFoundTitle')}
      description={t('care.detail.notFoundDescription')}
      action={
        <Link to={ROUTES.CUSTOMER_CARE_CAMPAIGNS} className={buttonClasses({ variant: 'outline' })}>
          {t('care.detail.backToList')}
        </Link>
      }
    />
  )
}
