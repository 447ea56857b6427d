import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { clearUnsaved } from '@/foundation/leaving/leave-guards'
import { productPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { useDialog } from '@/foundation/ui/use-dialog'
import { CreateProductDialog } from '../create/create-product-dialog'
import { ProductEditorDrawer, type ProductTab } from '../editor/product-editor-drawer'
import type { ProductStatus } from '../product'
import { CommerceSyncDialog } from '../sources/commerce-sync-dialog'
import { ProductTrashView } from '../trash/product-trash-view'
import { type BulkOperationResult, useProductMutations } from '../use-product-mutations'
import { useProducts } from '../use-products'
import { BulkActionBar } from './bulk-action-bar'
import { CatalogHeader } from './catalog-header'
import { ProductCounters } from './product-counters'
import { ProductList } from './product-list'

const VIEWS = ['products', 'trash'] as const

/** The product list and the trash. The path contains the id of the product that is open in the editor. */
export function ProductCatalogPage() {
  const { t } = useTexts('product-catalog')
  const navigate = useNavigate()
  const { productId } = useParams()
  const [view, setView] = useState<(typeof VIEWS)[number]>('products')
  const [search, setSearch] = useState('')
  const [status, setStatus] = useState<ProductStatus | ''>('')
  const [selectedIds, setSelectedIds] = useState<string[]>([])
  const [bulkResult, setBulkResult] = useState<BulkOperationResult>()
  const [purgeId, setPurgeId] = useState('')
  const [tab, setTab] = useState<ProductTab>('overview')
  const creating = useDialog()
  const sources = useDialog()
  const query = useProducts(search, status || 'all')
  const mutations = useProductMutations((id) => setSelectedIds((ids) => ids.filter((one) => one !== id)))

  return (
    <div className="relative flex h-full flex-col gap-4 overflow-y-auto px-4 pt-5 pb-4 md:px-6 md:pt-6">
      <CatalogHeader
        isRefreshing={query.isFetching}
        onCreate={() => creating.open(true)}
        onOpenSources={() => sources.open(true)}
      />
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <SegmentedControl
          label={t('tabs.catalog')}
          value={view}
          onChange={setView}
          choices={VIEWS.map((value) => ({ value, label: t(`tabs.${value}`) }))}
        />
        <ProductCounters products={query.data?.products} />
      </div>
      {view === 'products' ? (
        <>
          <ProductList
            query={query}
            search={search}
            onSearch={setSearch}
            status={status}
            onStatus={setStatus}
            openId={productId}
            selectedIds={selectedIds}
            onSelect={setSelectedIds}
            mutations={mutations}
            onCreate={() => creating.open(true)}
          />
          <BulkActionBar
            selectedIds={selectedIds}
            onSelect={setSelectedIds}
            result={bulkResult}
            onResult={setBulkResult}
            bulkProducts={mutations.bulkProducts}
          />
        </>
      ) : (
        <ProductTrashView mutations={mutations} purgeId={purgeId} onPurge={setPurgeId} />
      )}

      <ProductEditorDrawer
        productId={productId}
        tab={tab}
        onTabChange={setTab}
        mutations={mutations}
        onClose={() => {
          // The sheet has already asked about unsaved edits. Otherwise the navigation would ask again.
          clearUnsaved()
          navigate(ROUTES.PRODUCT_CATALOG)
        }}
      />
      <CreateProductDialog
        {...creating.dialog}
        createProduct={mutations.createProduct}
        onCreated={({ id }) => navigate(productPath(id))}
      />
      <CommerceSyncDialog {...sources.dialog} />
    </div>
  )
}
