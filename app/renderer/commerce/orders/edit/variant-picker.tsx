import { Plus } from 'lucide-react'
import { useState } from 'react'
import { MOST_LISTED, useProducts } from '@/commerce/products/use-products'
import { ChoiceField } from '@/foundation/form/fields'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { isTyped } from '@/foundation/format/same-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { announce } from '@/foundation/ui/announcer'
import { Button } from '@/foundation/ui/button'
import { lineOf, type OrderFormLine } from './order-form-values'
import { SearchedChoice } from './searched-choice'
import type { PickedProduct } from './use-picked-product'

export interface VariantPickerProps {
  lines: OrderFormLine[]
  currency: string
  /** An edited order keeps its currency, also without a line. */
  isCurrencyFixed: boolean
  picked: PickedProduct
  /** The order was sent without a line. */
  isMissing: boolean
  /** Why the chosen variant can't be added. */
  refusal: string
  onRefuse: (reason: string) => void
  onAdd: (line: OrderFormLine) => void
}

/** Finds what is sold in the catalogue. */
export function VariantPicker(props: VariantPickerProps) {
  const { lines, currency, isCurrencyFixed, picked, isMissing, refusal, onRefuse, onAdd } = props
  const { t } = useTexts('orders')
  const [search, setSearch] = useState('')
  const list = useProducts(search.trim(), 'active')
  const { choice, product } = picked
  const variantId = choice?.variantId ?? ''
  const products = (list.data?.products ?? []).map(({ id, name }) => ({ value: id, label: name }))
  if (choice && !products.some(({ value }) => value === choice.id))
    products.unshift({ value: choice.id, label: choice.name })
  if (picked.isWaiting) products.unshift({ value: '', label: t('form.noProduct') })

  function pick(next: typeof choice) {
    picked.pick(next)
    onRefuse('')
  }

  /**
   * Waits for what the search finds: a scanner sends its Enter at once. A whole code means its product, also where the
   * codes of others contain it.
   */
  async function takeOnly(orOpen: (count: number) => void) {
    // Whoever scans goes on without a look: the former product must not be sold in place of the latest.
    pick(undefined)
    const { data, isPlaceholderData } = await list.refetch({ cancelRefetch: false })
    if (!data || isPlaceholderData) return
    const isCode = (code: string | null | undefined) => !!code && isTyped(search, code)
    const meant = data.products.filter(
      ({ sku, variants }) => isCode(sku) || variants.some((one) => isCode(one.variant_sku) || isCode(one.barcode)),
    )
    const [first, ...others] = meant.length > 0 ? meant : data.products
    if (others.length > 0) return orOpen(others.length + 1)
    if (!first) return
    // What was chosen by hand meanwhile stays.
    picked.pick((since) => since ?? { id: first.id, name: first.name })
    announce(first.name)
  }

  function add() {
    const variant = product?.variants.find((one) => one.id === variantId)
    if (!product || !variant) return
    const variantCurrency = (variant.currency || 'VND').trim().toUpperCase()
    if ((lines.length > 0 || isCurrencyFixed) && variantCurrency !== currency)
      return onRefuse(t('messages.currencyMismatch', { orderCurrency: currency, variantCurrency }))
    const item = {
      product_id: product.id,
      variant_id: variant.id,
      product_name: product.name,
      variant_sku: variant.variant_sku,
      quantity: 1,
      unit_price: variant.price_minor ?? 0,
      discount: 0,
    }
    onAdd(lineOf(item, variantCurrency))
    announce(t('messages.lineAdded', { name: `${product.name} ${variant.variant_sku}` }))
    pick({ id: product.id, name: product.name, isAdded: true })
  }

  return (
    <div className="grid items-start gap-x-4 gap-y-3 lg:grid-cols-[2fr_1fr_auto]">
      <SearchedChoice
        label={t('form.selectProduct')}
        isMissing={isMissing}
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('form.searchProduct')}
        value={choice?.id ?? ''}
        onTakeOnly={takeOnly}
        onChoose={(id) => pick(id ? { id, name: products.find(({ value }) => value === id)?.label ?? id } : undefined)}
        choices={products}
        most={MOST_LISTED}
        placeholder={t('form.selectProductPlaceholder')}
        emptyText={t('form.noProducts')}
        query={list}
        isEmpty={list.data?.products.length === 0}
      />
      <ChoiceField
        label={t('form.selectVariant')}
        placeholder={t('form.selectVariantPlaceholder')}
        disabled={!product}
        value={variantId}
        onChange={(id) => choice && pick({ ...choice, variantId: id, isAdded: false })}
        error={refusal || undefined}
        choices={(product?.variants ?? []).map((variant) => ({
          value: variant.id,
          label: `${variant.variant_sku} - ${formatMinorMoney(variant.price_minor, variant.currency)}`,
        }))}
      />
      {/* Level with the controls beside it, which stand under their labels. */}
      <Button type="button" variant="secondary" className="lg:mt-6.5" disabled={!product || !variantId} onClick={add}>
        <Plus />
        {t('form.addProduct')}
      </Button>
    </div>
  )
}
