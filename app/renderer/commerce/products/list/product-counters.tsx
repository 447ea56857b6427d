import { TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import type { Product } from '../product'

/** Counts the loaded products, which depend on the search and the status filter. */
export function ProductCounters({ products }: { products: Product[] | undefined }) {
  const { t } = useTexts('product-catalog')
  const count = (matches: (product: Product) => boolean) => products?.filter(matches).length ?? '—'
  const attention = count(({ readiness }) => !readiness.ready)
  return (
    <ul className="flex flex-wrap items-center gap-x-4 gap-y-1 text-muted-foreground text-sm tabular-nums [&>li>b]:font-medium [&>li>b]:text-foreground">
      <li>
        {t('header.total')}: <b>{count(() => true)}</b>
      </li>
      <li>
        {t('header.active')}: <b className="text-success!">{count(({ status }) => status === 'active')}</b>
      </li>
      <li>
        {t('header.draft')}: <b>{count(({ status }) => status === 'draft')}</b>
      </li>
      {Number(attention) > 0 && (
        <li className="flex items-center gap-1 text-warning">
          <TriangleAlert aria-hidden className="size-3.5" />
          {t('header.attention')}: <b className="text-warning!">{attention}</b>
        </li>
      )}
    </ul>
  )
}
