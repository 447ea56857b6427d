import type { ReactNode } from 'react'
import { majorToMinor } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import type { ProductVariant, VariantRetailDetails } from '../product'
import { formatAmountRange } from '../product-facts'

type Variants = { variants: ProductVariant[] }

/** The price ranges of all variants. */
export function PricingSummary({ variants }: Variants) {
  const { t } = useTexts('product-catalog')
  const rangeOf = (key: 'price_at_counter' | 'last_imported_price') =>
    formatAmountRange(
      variants
        .map(({ retail_details, currency }) => ({
          amount: majorToMinor(retail_details?.[key] ?? 0, currency),
          currency,
        }))
        .filter(({ amount }) => amount > 0),
    ) || t('overview.notConfigured')
  const prices = variants.map(({ price_minor, currency }) => ({ amount: price_minor, currency }))
  return (
    <>
      <Summary label={t('fields.retailPrice')} caption={t('overview.priceByVariant')}>
        {formatAmountRange(prices) || '0 VND'}
      </Summary>
      <Summary label={t('fields.priceAtCounter')} caption={t('overview.counterPriceDesc')}>
        {rangeOf('price_at_counter')}
      </Summary>
      <Summary label={t('fields.lastImportedPrice')} caption={t('overview.lastImportedPriceDesc')}>
        {rangeOf('last_imported_price')}
      </Summary>
      <p className="text-muted-foreground text-sm italic sm:col-span-3">{t('overview.pricingNote')}</p>
    </>
  )
}

export function SpecificationSummary({ variants }: Variants) {
  const { t } = useTexts('product-catalog')
  const details = variants.map(({ retail_details = {} }): VariantRetailDetails => retail_details)
  const weights = details.map(({ weight = 0 }) => weight)
  return (
    <>
      <Summary label={t('fields.weightSpec')}>
        {weights.some((weight) => weight !== 0)
          ? `${Math.min(...weights)} – ${Math.max(...weights)} g`
          : t('overview.configurePerVariant')}
      </Summary>
      <Summary label={t('fields.dimensionsSpec')}>
        {t(details.some(({ size }) => size) ? 'overview.configuredOnVariant' : 'overview.configurePerVariant')}
      </Summary>
    </>
  )
}

function Summary({ label, caption, children }: { label: string; caption?: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-col gap-0.5 rounded-md border border-border bg-background px-3 py-2">
      <span className="text-muted-foreground text-xs">{label}</span>
      <span className="wrap-anywhere font-medium text-sm tabular-nums">{children}</span>
      {caption && <span className="text-muted-foreground text-xs">{caption}</span>}
    </div>
  )
}
