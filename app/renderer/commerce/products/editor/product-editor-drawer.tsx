import { PackageCheck, PackageX, Trash2, TriangleAlert } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { KeepMountedTab } from '@/foundation/ui/keep-mounted-tab'
import { SheetContent } from '@/foundation/ui/sheet'
import { Skeleton, TableSkeleton } from '@/foundation/ui/skeleton'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { Tabs, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { ProductIntelligenceTab } from '../intelligence/product-intelligence-tab'
import { MediaStudio } from '../media/media-studio'
import { ProductOptionsEditor } from '../options/product-options-editor'
import { type Product, sellableVariants } from '../product'
import { productStatusTone } from '../product-facts'
import { ReadinessIssues } from '../readiness-issues'
import type { ProductMutations } from '../use-product-mutations'
import { useProduct } from '../use-products'
import { ProductVariantMatrix } from '../variants/product-variant-matrix'
import { ProductBasicInfoSection } from './product-basic-info-section'
import { ProductNotesTab } from './product-notes-tab'

const TABS = ['overview', 'notes', 'media', 'intelligence'] as const
export type ProductTab = (typeof TABS)[number]

interface ProductEditorProps {
  productId: string
  tab: ProductTab
  onTabChange: (tab: ProductTab) => void
  mutations: ProductMutations
  onClose: () => void
}

interface ProductEditorDrawerProps extends Omit<ProductEditorProps, 'productId'> {
  productId: string | undefined
}

/** The editor of one product, in a sheet over the list. */
export function ProductEditorDrawer({ productId, ...editor }: ProductEditorDrawerProps) {
  // Keeps the product rendered during the closing animation.
  const [shownId, setShownId] = useState(productId)
  if (productId && productId !== shownId) setShownId(productId)
  const sheet = useRef<HTMLDivElement>(null)
  return (
    <Dialog open={productId !== undefined} onOpenChange={editor.onClose}>
      {/* The first control moves the product to the trash. The sheet itself gets the focus, so that a key that is still
          held down can't click it. */}
      <SheetContent ref={sheet} initialFocus={sheet} className="sm:max-w-3xl">
        {shownId && <ProductEditor key={shownId} productId={shownId} {...editor} />}
      </SheetContent>
    </Dialog>
  )
}

function ProductEditor({ productId, tab, onTabChange, mutations, onClose }: ProductEditorProps) {
  const { t } = useTexts('product-catalog')
  const query = useProduct(productId)
  // `useProduct` returns the previous product until the new one is loaded. Actions must never apply to that one.
  const product = query.data?.id === productId ? query.data : undefined
  usePublishRecordName(product?.name ?? '')
  const content = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls to the top when the tab changes
  useLayoutEffect(() => {
    content.current?.scrollIntoView()
  }, [tab])
  const contents = {
    overview: (shown: Product) => (
      <div className="flex flex-col gap-4">
        <ProductBasicInfoSection product={shown} updateProduct={mutations.updateProduct} />
        <ProductOptionsEditor product={shown} />
        <ProductVariantMatrix product={shown} />
      </div>
    ),
    notes: (shown: Product) => <ProductNotesTab product={shown} updateProduct={mutations.updateProduct} />,
    media: (shown: Product) => <MediaStudio product={shown} />,
    intelligence: (shown: Product) => <ProductIntelligenceTab product={shown} />,
  }

  return (
    <Tabs value={tab} onValueChange={onTabChange} className="contents">
      <DialogHeader className="gap-3 pb-0">
        {product ? (
          <ProductHeader product={product} mutations={mutations} onClose={onClose} />
        ) : (
          <>
            <DialogTitle className={query.error ? 'mb-3' : 'sr-only'}>{t('title')}</DialogTitle>
            {!query.error && <Skeleton className="mb-3 h-6 w-64" />}
          </>
        )}
        {product && (
          <TabsList className="-mr-7">
            <TabsTrigger value="overview">{t('create.tabInfo')}</TabsTrigger>
            <TabsTrigger value="notes">{t('create.tabNotes')}</TabsTrigger>
            <TabsTrigger value="media">
              {t('steps.media')}
              {product.media.length > 0 && <Badge variant="secondary">{product.media.length}</Badge>}
            </TabsTrigger>
            <TabsTrigger value="intelligence">{t('steps.intelligence')}</TabsTrigger>
          </TabsList>
        )}
      </DialogHeader>
      <DataState
        query={{ ...query, data: product }}
        skeleton={<TableSkeleton rows={8} />}
        errorTitle={t('states.error')}
      >
        {(shown) => (
          <div ref={content} className="flex scroll-mt-60 flex-col gap-4 pb-5">
            <NotReady product={shown} />
            {TABS.map((one) => (
              <KeepMountedTab key={one} value={one}>
                {contents[one](shown)}
              </KeepMountedTab>
            ))}
          </div>
        )}
      </DataState>
    </Tabs>
  )
}

function ProductHeader({
  product,
  mutations,
  onClose,
}: Pick<ProductEditorProps, 'mutations' | 'onClose'> & { product: Product }) {
  const { t } = useTexts('product-catalog')
  const { canManage } = useRights()
  const { setStatus, trashProduct } = mutations
  const { id, name, sku, status, category, brand, variants, readiness } = product
  const details = [
    category?.trim() || t('table.uncategorized'),
    brand,
    t('list.variants', { count: sellableVariants(variants).length }),
  ]

  function trash() {
    trashProduct.mutate(product)
    // Closes at once: the product can be restored from the trash, and a toast reports a failure.
    onClose()
  }

  return (
    <div className="flex flex-wrap items-start gap-x-4 gap-y-2">
      <div className="min-w-0 flex-1 basis-60">
        <div className="flex min-w-0 flex-wrap items-center gap-2">
          <DialogTitle>{name}</DialogTitle>
          <Badge variant="outline">{sku}</Badge>
          <StatusBadge status={productStatusTone(status)} label={t(`status.${status}`)} />
        </div>
        <p className="text-muted-foreground text-sm">{details.filter(Boolean).join(' · ')}</p>
      </div>
      {canManage && (
        <div className="flex gap-2">
          {status !== 'deleted' && (
            <Button
              type="button"
              variant="destructive-outline"
              title={t('actions.trash')}
              aria-label={t('actions.trash')}
              disabled={trashProduct.isPending}
              onClick={trash}
            >
              <Trash2 />
              <span className="max-sm:hidden">{t('actions.trash')}</span>
            </Button>
          )}
          {status === 'active' ? (
            <Button
              type="button"
              variant="outline"
              loading={setStatus.isPending}
              onClick={() => setStatus.mutate({ id, action: 'deactivate' })}
            >
              <PackageX />
              {t('status.inactive')}
            </Button>
          ) : (
            <Button
              type="button"
              disabled={!readiness.ready}
              loading={setStatus.isPending}
              onClick={() => setStatus.mutate({ id, action: 'publish' })}
            >
              <PackageCheck />
              {t('actions.publish')}
            </Button>
          )}
        </div>
      )}
    </div>
  )
}

function NotReady({ product: { readiness } }: { product: Product }) {
  const { t } = useTexts('product-catalog')
  const { ready, issues } = readiness
  if (ready || issues.length === 0) return null
  return (
    <Alert tone="warning" icon={<TriangleAlert />}>
      <AlertTitle>
        {t('readiness.notReady')} ({t('readiness.toPublish', { count: issues.length })})
      </AlertTitle>
      <AlertDescription>
        <ReadinessIssues issues={issues} />
      </AlertDescription>
    </Alert>
  )
}
