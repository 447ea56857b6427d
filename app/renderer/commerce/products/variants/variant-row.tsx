import { Pencil } from 'lucide-react'
import { formatMinorMoney, majorToMinor } from '@/foundation/format/minor-money'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { TableActions, TableCell, TableRow } from '@/foundation/ui/table'
import type { VirtualRowProps } from '@/foundation/ui/virtual-table'
import type { ProductVariant } from '../product'
import { CombinationCell, QuantityCell } from './variant-cells'

interface VariantRowProps {
  row: VirtualRowProps
  variant: ProductVariant
  canWrite: boolean
  /** The row was just edited, so its "Edit" button gets the focus. */
  wasEdited: boolean
  onFocus: () => void
  onEdit: () => void
  onWholesale: () => void
}

export function VariantRow(props: VariantRowProps) {
  const { row, variant, canWrite, wasEdited, onFocus, onEdit, onWholesale } = props
  const { t, language } = useTexts('product-catalog')
  const { variant_sku, barcode, price_minor, currency, retail_details = {} } = variant
  const { price_at_counter, last_imported_price, weight, size, custom_id, wholesale_price, is_hidden } = retail_details
  const money = (amount: number | undefined) =>
    amount === undefined ? '—' : formatMinorMoney(majorToMinor(amount, currency), currency)
  return (
    <TableRow {...row}>
      <CombinationCell t={t} variant={variant} />
      <TableCell>
        <code title={variant_sku} className="block truncate text-xs">
          {variant_sku}
        </code>
        {barcode && <span className="block truncate text-muted-foreground text-xs">{barcode}</span>}
        {custom_id && <span className="block truncate text-muted-foreground text-xs">ID: {custom_id}</span>}
      </TableCell>
      <TableCell className="font-medium tabular-nums">{formatMinorMoney(price_minor, currency)}</TableCell>
      <TableCell className="tabular-nums">{money(price_at_counter)}</TableCell>
      <TableCell className="tabular-nums">{money(last_imported_price)}</TableCell>
      <QuantityCell t={t} />
      <TableCell className="tabular-nums">
        {weight === undefined ? '—' : `${formatNumber(weight, language)} g`}
      </TableCell>
      <TableCell className="tabular-nums">{size ? `${size.length}×${size.width}×${size.height} cm` : '—'}</TableCell>
      <TableCell>
        <Button type="button" variant="outline" size="sm" disabled={!canWrite} onClick={onWholesale}>
          {wholesale_price?.length
            ? t('variants.tiersStored', { count: wholesale_price.length })
            : t('variants.addFirstTier')}
        </Button>
      </TableCell>
      <TableCell>
        {is_hidden ? (
          <Badge variant="destructive">{t('variants.hidden')}</Badge>
        ) : (
          <span className="text-muted-foreground">{t('variants.visible')}</span>
        )}
      </TableCell>
      <TableActions>
        {canWrite && (
          <Button
            type="button"
            variant="ghost"
            size="icon"
            title={t('actions.edit')}
            aria-label={t('actions.edit')}
            autoFocus={wasEdited}
            onFocus={onFocus}
            onClick={onEdit}
          >
            <Pencil />
          </Button>
        )}
      </TableActions>
    </TableRow>
  )
}
