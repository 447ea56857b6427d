import { Package } from 'lucide-react'
import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from '@/foundation/ui/button'
import { EmptyState } from '@/foundation/ui/empty-state'

/** For an address that leads to no order. */
export function MissingOrder() {
  const { t } = useTexts('orders')
  return (
    <EmptyState
      icon={Package}
      title={t('empty.noOrders')}
      description={t('empty.noSearchResults')}
      action={
        <Link to={ROUTES.ORDERS} className={buttonClasses({ variant: 'outline' })}>
          {t('detail.backToList')}
        </Link>
      }
    />
  )
}
