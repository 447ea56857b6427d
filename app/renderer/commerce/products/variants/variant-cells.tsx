import type { ReactNode } from 'react'
import type { Texts } from '@/foundation/texts/use-texts'
import { TableCell } from '@/foundation/ui/table'
import type { ProductVariant } from '../product'

/** The row passes its `t`, because calling `useTexts` in each cell would take longer than rendering the cell. */
interface CellProps {
  t: Texts<'product-catalog'>['t']
}

/** Stays visible while the table is scrolled horizontally. */
export function CombinationCell({ t, variant, notice }: CellProps & { variant: ProductVariant; notice?: ReactNode }) {
  const { is_default, selected_options, variant_sku } = variant
  const values = selected_options.map(({ value }) => value).join(' / ')
  const text = is_default ? t('variants.defaultVariant') : values || variant_sku
  return (
    <TableCell title={text} className="sticky left-0 truncate bg-inherit font-medium">
      {text}
      {notice && (
        <span role="status" className="block whitespace-normal font-normal text-warning text-xs">
          {notice}
        </span>
      )}
    </TableCell>
  )
}

/** The stock is managed in another module, so the cell has no number. */
export function QuantityCell({ t }: CellProps) {
  return <TableCell title={t('variants.quantityElsewhere')}>—</TableCell>
}
