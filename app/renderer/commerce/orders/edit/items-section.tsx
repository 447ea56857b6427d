import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useProducts } from '@/commerce/products/use-products'
import { ChoiceField } from '@/foundation/form/fields'
import { MoneyInput } from '@/foundation/form/money-field'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { CountInput } from '@/foundation/ui/count-input'
import { IconButton } from '@/foundation/ui/icon-button'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { orderLineTotal } from '../order-totals'
import { FormSection } from './form-section'
import type { OrderSectionProps } from './order-form'
import { amountOf, type OrderFormLine } from './order-form-values'
import { SearchedChoice } from './searched-choice'
import type { PickedProduct } from './use-picked-product'

interface ItemsSectionProps extends OrderSectionProps {
  /** An edited order keeps its currency, also without a line. */
  isCurrencyFixed: boolean
  picked: PickedProduct
  onProblem: (text: string) => void
}

/** What is sold: lines from the catalogue, whose amounts can be changed. */
export function ItemsSection({ form, currency, ...picker }: ItemsSectionProps) {
  const { t } = useTexts('orders')
  const { value: lines, onChange } = form.field('lines')
  const change = (key: string, changes: Partial<OrderFormLine>) =>
    onChange(lines.map((line) => (line.key === key ? { ...line, ...changes } : line)))

  return (
    <FormSection title={t('form.itemsSection')}>
      <VariantPicker {...picker} lines={lines} currency={currency} onAdd={(line) => onChange([...lines, line])} />
      {lines.length === 0 ? (
        <p className="rounded-lg border border-border border-dashed px-4 py-8 text-center text-muted-foreground text-sm">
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
              <TableHead />
            </TableRow>
          </TableHeader>
          <TableBody>
            {lines.map((line) => (
              <LineRow
                key={line.key}
                line={line}
                currency={currency}
                onChange={(changes) => change(line.key, changes)}
                onRemove={() => onChange(lines.filter(({ key }) => key !== line.key))}
              />
            ))}
          </TableBody>
        </Table>
      )}
    </FormSection>
  )
}

interface LineRowProps {
  line: OrderFormLine
  currency: string
  onChange: (changes: Partial<OrderFormLine>) => void
  onRemove: () => void
}

function LineRow({ line, currency, onChange, onRemove }: LineRowProps) {
  const { t } = useTexts('orders')
  const name = line.product_name || 'Product'
  const labelled = (label: string) => ({ 'aria-label': `${label}: ${name} ${line.variant_sku}`.trim() })
  return (
    <TableRow>
      <TableCell className="min-w-40">
        <span className="wrap-anywhere font-medium">{name}</span>
        {line.variant_sku && <span className="block text-muted-foreground text-xs">SKU: {line.variant_sku}</span>}
      </TableCell>
      <TableCell>
        <CountInput
          className="w-20"
          {...labelled(t('form.quantity'))}
          value={line.quantity}
          onChange={(quantity) => onChange({ quantity })}
        />
      </TableCell>
      <TableCell>
        <MoneyInput
          {...labelled(t('form.unitPrice'))}
          className="w-32"
          value={line.unit_price}
          currency={currency}
          onChange={(price) => onChange({ unit_price: amountOf(price) })}
        />
      </TableCell>
      <TableCell>
        <MoneyInput
          {...labelled(t('form.lineDiscount'))}
          className="w-32"
          value={line.discount}
          currency={currency}
          onChange={(discount) => onChange({ discount: amountOf(discount) })}
        />
      </TableCell>
      <TableCell className="whitespace-nowrap text-right font-medium tabular-nums">
        {formatMinorMoney(orderLineTotal(line.quantity, line.unit_price, line.discount), currency)}
      </TableCell>
      <TableCell className="w-px">
        <IconButton label={t('form.removeItem')} className="text-muted-foreground" onClick={onRemove}>
          <Trash2 />
        </IconButton>
      </TableCell>
    </TableRow>
  )
}

interface VariantPickerProps extends Omit<ItemsSectionProps, 'form'> {
  lines: OrderFormLine[]
  onAdd: (line: OrderFormLine) => void
}

function VariantPicker({ lines, currency, isCurrencyFixed, picked, onProblem, onAdd }: VariantPickerProps) {
  const { t } = useTexts('orders')
  const [search, setSearch] = useState('')
  const [variantId, setVariantId] = useState('')
  const list = useProducts(search.trim(), 'active')
  const { choice, product } = picked
  const products = (list.data?.products ?? []).map(({ id, name }) => ({ value: id, label: name }))
  if (choice && !products.some(({ value }) => value === choice.id))
    products.unshift({ value: choice.id, label: choice.name })

  function add() {
    const variant = product?.variants.find((one) => one.id === variantId)
    if (!product || !variant) return
    const variantCurrency = (variant.currency || 'VND').trim().toUpperCase()
    if ((lines.length > 0 || isCurrencyFixed) && variantCurrency !== currency)
      return onProblem(t('messages.currencyMismatch', { orderCurrency: currency, variantCurrency }))
    onAdd({
      key: `${product.id}-${variant.id}-${Date.now()}`,
      product_id: product.id,
      variant_id: variant.id,
      product_name: product.name || 'Product',
      variant_sku: variant.variant_sku ?? '',
      currency: variantCurrency,
      quantity: 1,
      unit_price: variant.price_minor ?? 0,
      discount: 0,
    })
    setVariantId('')
    onProblem('')
  }

  return (
    <div className="grid items-end gap-x-4 gap-y-3 lg:grid-cols-[2fr_1fr_auto]">
      <SearchedChoice
        label={t('form.selectProduct')}
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('form.searchProduct')}
        value={choice?.id ?? ''}
        onChoose={(id) => {
          picked.pick({ id, name: products.find(({ value }) => value === id)?.label ?? id })
          setVariantId('')
        }}
        choices={products}
        placeholder={t('form.selectProductPlaceholder')}
        emptyText={t('form.noProducts')}
        loading={list.isLoading}
      />
      <ChoiceField
        label={t('form.selectVariant')}
        placeholder={t('form.selectVariantPlaceholder')}
        disabled={!product}
        value={variantId}
        onChange={setVariantId}
        choices={(product?.variants ?? []).map((variant) => ({
          value: variant.id,
          label: `${variant.variant_sku} - ${formatMinorMoney(variant.price_minor, variant.currency)}`,
        }))}
      />
      <Button type="button" variant="secondary" disabled={!product || !variantId} onClick={add}>
        <Plus />
        {t('form.addProduct')}
      </Button>
    </div>
  )
}
