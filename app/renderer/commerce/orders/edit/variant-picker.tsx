import { Plus } from 'lucide-react'
import { useState } from 'react'
import { MAX_LISTED_PRODUCTS, useProducts } from '@/commerce/products/use-products'
import { SelectField } from '@/foundation/form/fields'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { isSameText } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { announce } from '@/foundation/ui/announcer'
import { Button } from '@/foundation/ui/button'
import { lineOf, type OrderFormLine } from './order-form-values'
import { SearchSelect } from './search-select'
import type { PickedProduct } from './use-picked-product'

export interface VariantPickerProps {
  lines: OrderFormLine[]
  currency: string
  /** An existing order keeps its currency, even without lines. */
  isCurrencyFixed: boolean
  picked: PickedProduct
  /** The user tried to save the order without any line. */
  isMissing: boolean
  /** Why the chosen variant can't be added. */
  error: string
  onError: (reason: string) => void
  onAdd: (line: OrderFormLine) => void
}

/** Searches the catalogue for a variant and adds it as an order line. */
export function VariantPicker(props: VariantPickerProps) {
  const { lines, currency, isCurrencyFixed, picked, isMissing, error, onError, onAdd } = props
  const { t } = useTexts('orders')
  const [search, setSearch] = useState('')
  const list = useProducts(search.trim(), 'active')
  const { choice, product } = picked
  const variantId = choice?.variantId ?? ''
  const products = (list.data?.products ?? []).map(({ id, name }) => ({ value: id, label: name }))
  if (choice && !products.some(({ value }) => value === choice.id))
    products.unshift({ value: choice.id, label: choice.name })
  if (picked.hasPendingLine) products.unshift({ value: '', label: t('form.noProduct') })

  function pick(next: typeof choice) {
    picked.pick(next)
    onError('')
  }

  /**
   * Waits for the search results, because a barcode scanner sends Enter at once. A complete SKU or barcode selects its
   * product, even if other codes contain it.
   */
  async function chooseOnlyMatch(openList: (count: number) => void) {
    // Users scan without looking at the screen. If nothing is found, the previous product must not be added again.
    pick(undefined)
    const { data, isPlaceholderData } = await list.refetch({ cancelRefetch: false })
    if (!data || isPlaceholderData) return
    const isCode = (code: string | null | undefined) => !!code && isSameText(search, code)
    const exactMatches = data.products.filter(
      ({ sku, variants }) => isCode(sku) || variants.some((one) => isCode(one.variant_sku) || isCode(one.barcode)),
    )
    const [first, ...others] = exactMatches.length > 0 ? exactMatches : data.products
    if (others.length > 0) return openList(others.length + 1)
    if (!first) return
    // Keeps a product that the user has chosen since then.
    picked.pick((since) => since ?? { id: first.id, name: first.name })
    announce(first.name)
  }

  function add() {
    const variant = product?.variants.find((one) => one.id === variantId)
    if (!product || !variant) return
    const variantCurrency = (variant.currency || 'VND').trim().toUpperCase()
    if ((lines.length > 0 || isCurrencyFixed) && variantCurrency !== currency)
      return onError(t('messages.currencyMismatch', { orderCurrency: currency, variantCurrency }))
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
      <SearchSelect
        label={t('form.selectProduct')}
        isMissing={isMissing}
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('form.searchProduct')}
        value={choice?.id ?? ''}
        onEnter={chooseOnlyMatch}
        onChoose={(id) => pick(id ? { id, name: products.find(({ value }) => value === id)?.label ?? id } : undefined)}
        choices={products}
        maxResults={MAX_LISTED_PRODUCTS}
        placeholder={t('form.selectProductPlaceholder')}
        emptyText={t('form.noProducts')}
        query={list}
        isEmpty={list.data?.products.length === 0}
      />
      <SelectField
        label={t('form.selectVariant')}
        placeholder={t('form.selectVariantPlaceholder')}
        disabled={!product}
        value={variantId}
        onChange={(id) => choice && pick({ ...choice, variantId: id, isAdded: false })}
        error={error || undefined}
        choices={(product?.variants ?? []).map((variant) => ({
          value: variant.id,
          label: `${variant.variant_sku} - ${formatMinorMoney(variant.price_minor, variant.currency)}`,
        }))}
      />
      {/* Aligns the button with the fields, which have their labels above them. */}
      <Button type="button" variant="secondary" className="lg:mt-6.5" disabled={!product || !variantId} onClick={add}>
        <Plus />
        {t('form.addProduct')}
      </Button>
    </div>
  )
}
