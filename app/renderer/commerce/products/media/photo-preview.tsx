import { Check } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Spinner } from '@/foundation/ui/spinner'
import type { Product, ProductVariant } from '../product'
import { useMediaPreview } from '../use-products'
import { getMediaEligibility } from './media-eligibility'

/** Shows which photos the assistants would send to a customer who asks about a variant. */
export function PhotoPreview({ product }: { product: Product }) {
  const { t } = useTexts('product-catalog')
  const [chosenId, setChosenId] = useState('')
  const choices = product.variants.filter(({ is_default }) => !is_default)
  const variantId = product.variants.some(({ id }) => id === chosenId) ? chosenId : firstChoice(product, choices)
  return (
    <section className="flex flex-col gap-3 rounded-lg border border-border bg-background p-4">
      <div>
        <h4 className="font-medium">{t('media.previewTitle')}</h4>
        <p className="text-muted-foreground text-sm">{t('media.previewDescription')}</p>
      </div>
      {choices.length > 0 && (
        <Select value={variantId} onValueChange={setChosenId}>
          <SelectTrigger aria-label={t('media.previewSelect')} className="sm:w-96">
            <SelectValue placeholder={t('media.previewSelect')} />
          </SelectTrigger>
          <SelectContent>
            {choices.map((variant) => (
              <SelectItem key={variant.id} value={variant.id}>
                {variant.variant_sku} ({variant.selected_options.map(({ value }) => value).join('/')})
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      )}
      <div role="status" className="text-sm">
        <PreviewResponse product={product} variantId={variantId} />
      </div>
    </section>
  )
}

function firstChoice(product: Product, choices: ProductVariant[]): string {
  if (choices[0]) return choices[0].id
  const id = product.variants.find(({ is_default }) => is_default)?.id ?? ''
  return getMediaEligibility(product, id).eligible ? id : ''
}

function PreviewResponse({ product, variantId }: { product: Product; variantId: string }): ReactNode {
  const { t } = useTexts('product-catalog')
  const { eligible } = getMediaEligibility(product, variantId)
  const { data, isFetching, isError } = useMediaPreview(product.id, variantId, eligible)
  if (!eligible) return t('media.previewIneligible')
  if (isFetching)
    return (
      <span className="flex items-center gap-2 text-muted-foreground">
        <Spinner />
        {t('media.previewLoading')}
      </span>
    )
  if (isError) return <span className="text-danger">{t('media.previewError')}</span>
  if (!data) return t('media.previewEmpty')
  const { items, selected_scope: scope, resolution } = data
  return (
    <div className="flex flex-col gap-1">
      <span className="flex flex-wrap items-center gap-2">
        <Check aria-hidden className="size-4 text-success" />
        {t('media.previewResult', { count: items?.length ?? 0, scope })}
        <Badge variant="outline">{resolution}</Badge>
      </span>
      <span className="text-muted-foreground">
        {t('media.previewScope')}: {scope}
      </span>
    </div>
  )
}
