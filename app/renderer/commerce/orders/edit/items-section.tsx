import { Trash2 } from 'lucide-react'
import { rowKey } from '@/foundation/data/row-keys'
import { MoneyField } from '@/foundation/form/money-field'
import { NumberField } from '@/foundation/form/number-field'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { orderLineTotal } from '../order-totals'
import { FormSection } from './form-section'
import { amountOf, type OrderFormLine, type OrderSectionProps } from './order-form-values'
import { VariantPicker, type VariantPickerProps } from './variant-picker'

type ItemsSectionProps = OrderSectionProps & Omit<VariantPickerProps, 'lines' | 'onAdd' | 'isMissing'>

/** The order lines. Adds variants from the catalogue and edits their quantity, price and discount. */
export function ItemsSection({ form, currency, ...picker }: ItemsSectionProps) {
  const { t } = useTexts('orders')
  const { value: lines, onChange, error } = form.field('lines')

  return (
    <FormSection title={t('form.itemsSection')}>
      <VariantPicker
        {...picker}
        lines={lines}
        currency={currency}
        isMissing={!!error}
        onAdd={(line) => onChange([...lines, line])}
      />
      {lines.length === 0 ? (
        <p
          data-error={error ? '' : undefined}
          className={cn(
            'rounded-lg border border-dashed px-4 py-8 text-center text-sm',
            error ? 'border-danger text-danger' : 'border-border text-muted-foreground',
          )}
        >
          {t('messages.itemsRequired')}
        </p>
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('form.selectProduct')}</TableHead>
              <TableHead>{t('form.quantity')}</TableHead>
              <TableHead>{t('form.unitPrice')}</TableHead>
              <TableHead>{t('form.lineDiscount')}</TableHead>
              <TableHead className="text-right">{t('form.lineTotal')}</TableHead>
              <TableHead actions />
            </TableRow>
          </TableHeader>
          <TableBody>
            {lines.map((line, index) => (
              <LineRow
                key={rowKey(line)}
                line={line}
                getError={(name) => form.getError(`lines.${index}.${name}`)}
                currency={currency}
                onChange={(changes) => onChange(lines.with(index, { ...line, ...changes }))}
                onRemove={() => onChange(lines.toSpliced(index, 1))}
              />
            ))}
          </TableBody>
        </Table>
      )}
    </FormSection>
  )
}

type LineAmount = 'unit_price' | 'discount'

interface LineRowProps {
  line: OrderFormLine
  getError: (name: LineAmount | 'quantity') => string | undefined
  currency: string
  onChange: (changes: Partial<OrderFormLine>) => void
  onRemove: () => void
}

function LineRow({ line, getError, currency, onChange, onRemove }: LineRowProps) {
  const { t } = useTexts('orders')
  const name = line.product_name || 'Product'
  const labelOf = (column: string) => `${column}: ${name} ${line.variant_sku}`.trim()
  const amount = (field: LineAmount, column: string) => (
    <MoneyField
      label={labelOf(column)}
      // The table already has visible column headings.
      className="w-32 [&>label]:sr-only"
      value={line[field]}
      error={getError(field)}
      currency={currency}
      onChange={(entered) => onChange({ [field]: amountOf(entered) })}
    />
  )
  return (
    <TableRow>
      <TableCell className="min-w-40">
        <span className="wrap-anywhere font-medium">{name}</span>
        {line.variant_sku && <span className="block text-muted-foreground text-xs">SKU: {line.variant_sku}</span>}
      </TableCell>
      <TableCell>
        <NumberField
          label={labelOf(t('form.quantity'))}
          className="w-24 [&>label]:sr-only"
          value={line.quantity}
          error={getError('quantity')}
          min={1}
          onChange={(entered = 1) => onChange({ quantity: Math.max(1, entered) })}
        />
      </TableCell>
      <TableCell>{amount('unit_price', t('form.unitPrice'))}</TableCell>
      <TableCell>{amount('discount', t('form.lineDiscount'))}</TableCell>
      <TableCell className="whitespace-nowrap text-right font-medium tabular-nums">
        {Number.isNaN(line.quantity + line.unit_price + line.discount)
          ? '…'
          : formatMinorMoney(orderLineTotal(line.quantity, line.unit_price, line.discount), currency)}
      </TableCell>
      <TableActions>
        <IconButton label={t('form.removeItem')} className="text-muted-foreground" onClick={onRemove}>
          <Trash2 />
        </IconButton>
      </TableActions>
    </TableRow>
  )
}
