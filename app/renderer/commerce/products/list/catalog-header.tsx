import { ArrowLeftRight, Plus, Upload } from 'lucide-react'
import { useNavigate } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { hasSyncIssues, useCommerceSources } from '../use-commerce-sources'

interface CatalogHeaderProps {
  isRefreshing: boolean
  onCreate: () => void
  onOpenSources: () => void
}

export function CatalogHeader({ isRefreshing, onCreate, onOpenSources }: CatalogHeaderProps) {
  const { t } = useTexts('product-catalog')
  const navigate = useNavigate()
  const { canWrite } = useRights()
  return (
    <PageHeader
      title={t('title')}
      description={<span className="max-sm:hidden">{t('description')}</span>}
      actions={
        <>
          <Button type="button" variant="outline" onClick={onOpenSources} className="max-sm:pointer-coarse:px-2.5">
            <ArrowLeftRight />
            <span className="max-sm:sr-only">{t('commerce.title')}</span>
            <SourcesBadge />
          </Button>
          <Button
            type="button"
            variant="outline"
            disabled={!canWrite}
            onClick={() => navigate(ROUTES.PRODUCT_CATALOG_IMPORT)}
            className="max-sm:w-control max-sm:pointer-coarse:px-0"
          >
            <Upload />
            <span className="max-sm:sr-only">{t('actions.import')}</span>
          </Button>
          <RefreshButton refreshing={isRefreshing} />
          <Button type="button" disabled={!canWrite} onClick={onCreate}>
            <Plus />
            {t('actions.new')}
          </Button>
        </>
      }
    />
  )
}

/** The number of connected shops. Its colour shows the worst status among them. */
function SourcesBadge() {
  const { data: sources = [] } = useCommerceSources()
  if (sources.length === 0) return null
  const isUnhealthy = sources.some(({ status }) => status === 'unhealthy')
  return (
    <Badge variant={isUnhealthy ? 'destructive' : sources.some(hasSyncIssues) ? 'warning' : 'success'}>
      {sources.length}
    </Badge>
  )
}
