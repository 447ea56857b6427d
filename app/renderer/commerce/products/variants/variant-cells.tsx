import { useTexts } from '@/foundation/texts/use-texts'
import { TableCell } from '@/foundation/ui/table'
import type { ProductVariant } from '../product'

/** Stays in sight while the table is scrolled sideways. */
export function CombinationCell({ variant }: { variant: ProductVariant }) {
  const { t } = useTexts('product-catalog')
  const { is_default, selected_options, variant_sku } = variant
  const values = selected_options.map(({ value }) => value).join(' / ')
  const text = is_default ? t('variants.defaultVariant') : values || variant_sku
  return (
    <TableCell title={text} className="sticky left-0 truncate bg-inherit font-medium">
      {text}
    </TableCell>
  )
}

/** Stock is counted elsewhere. */
export function QuantityCell() {
  const { t } = useTexts('product-catalog')
  return <TableCell title={t('variants.quantityElsewhere')}>—</TableCell>
}
