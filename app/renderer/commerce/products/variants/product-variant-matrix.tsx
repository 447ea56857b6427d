import { Plus, Sparkles, Tags } from 'lucide-react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { Spinner } from '@/foundation/ui/spinner'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type Product, sellableVariants } from '../product'
import { BulkPriceDialog } from './bulk-price-dialog'
import { ManualVariantDialog } from './manual-variant-dialog'
import { activeOptions, suggestVariantCombinations } from './suggest-variants'
import { useBatch } from './use-batch'
import { useVariantMutations } from './use-variant-mutations'
import { VariantTable } from './variant-table'

/** The table of a product's variants, with the actions to create them and to set their prices. */
export function ProductVariantMatrix({ product }: { product: Product }) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const mutations = useVariantMutations(product.id)
  const { createVariant, updateVariant, refresh } = mutations
  const generation = useBatch(refresh)
  const manual = useDialog()
  const bulk = useDialog()

  const defaultVariant = product.variants.find(({ is_default }) => is_default)
  const rows = sellableVariants(product.variants)
  const options = activeOptions(product.options)
  const canCombine = options.length > 0 && options.every(({ values }) => values.length > 0)
  const missing = suggestVariantCombinations(product.options, product.sku, product.variants).filter(
    ({ is_existing }) => !is_existing,
  )
  const isBusy = createVariant.isPending || updateVariant.isPending || generation.isRunning

  const generate = () =>
    generation.run(missing, ({ suggested_sku, option_value_ids }) =>
      createVariant.mutateAsync({
        inBatch: true,
        body: {
          variant_sku: suggested_sku,
          option_value_ids,
          price_minor: defaultVariant?.price_minor ?? 0,
          currency: defaultVariant?.currency || 'VND',
          availability_status: 'in_stock',
          status: 'active',
          attributes: {},
        },
      }),
    )

  return (
    <Card>
      <CardHeader className="gap-3">
        <div>
          <CardTitle className="flex items-center gap-2">
            {t('variants.matrixTitle')}
            <Badge variant="secondary">{rows.length}</Badge>
          </CardTitle>
          <CardDescription>{t('variants.matrixDesc')}</CardDescription>
        </div>
        {canWrite && (
          <div className="flex flex-wrap gap-2">
            {canCombine && missing.length > 0 && (
              <Button type="button" variant="outline" disabled={isBusy} onClick={generate}>
                {generation.isRunning ? <Spinner /> : <Sparkles />}
                {t('variants.generateAll')} ({generation.progress ?? missing.length})
              </Button>
            )}
            {rows.length > 0 && (
              <Button type="button" variant="outline" disabled={isBusy} onClick={() => bulk.open(true)}>
                <Tags />
                {t('variants.applyBatchPrice')}
              </Button>
            )}
            {canCombine && (
              <Button type="button" variant="outline" disabled={isBusy} onClick={() => manual.open(true)}>
                <Plus />
                {t('variants.addManual')}
              </Button>
            )}
          </div>
        )}
      </CardHeader>
      <CardContent>
        <VariantTable variants={product.variants} updateVariant={updateVariant} />
      </CardContent>
      <BulkPriceDialog {...bulk.dialog} variants={rows} mutations={mutations} />
      {manual.subject && (
        <ManualVariantDialog
          key={manual.opening}
          {...manual.dialog}
          sku={product.sku}
          options={options}
          defaultVariant={defaultVariant}
          createVariant={createVariant}
        />
      )}
    </Card>
  )
}
