import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    // One screen for both paths: its search, selection and tab are kept when a product is opened.
    path: [ROUTES.PRODUCT_CATALOG, ROUTES.PRODUCT_CATALOG_DETAIL],
    page: lazyWithReload(() => import('./list/product-catalog-page'), 'ProductCatalogPage'),
    fullHeight: true,
    prefetch: () => ['/v1/product-catalog/products?status=all&limit=100', '/v1/product-catalog/operations'],
  },
  {
    path: ROUTES.PRODUCT_CATALOG_IMPORT,
    page: lazyWithReload(() => import('./import/product-catalog-import-page'), 'ProductCatalogImportPage'),
  },
]
