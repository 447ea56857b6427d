import { expect, test } from 'vitest'
import type { Product, ProductVariant } from '../product'
import { checkPhotos } from './check-photos'
import { getMediaEligibility } from './media-eligibility'

const photo = (type: string, size = 1) => ({ type, size }) as File

test('accepts up to 50 photos of a supported type and size', () => {
  const files = [
    photo('image/jpeg'),
    photo('image/gif'),
    photo(''),
    photo(' IMAGE/PNG '),
    photo('image/webp', 6_000_000),
  ]
  expect(checkPhotos(files, 5_242_880)).toMatchObject({
    unsupported: [files[1], files[2]],
    tooLarge: [files[4]],
    truncated: 0,
  })
  expect(checkPhotos(files).accepted).toHaveLength(3)
  expect(checkPhotos(Array.from({ length: 60 }, () => photo('image/png')))).toMatchObject({
    unsupported: [],
    tooLarge: [],
    truncated: 10,
    accepted: { length: 50 },
  })
})

const VARIANT = { id: 'v', status: 'active', price_minor: 0, currency: 'VND', availability_status: 'preorder' }
const product = (variant: object, status = 'active') =>
  ({ status, variants: [{ ...VARIANT, ...variant } as ProductVariant] }) as Product

test.each([
  [product({}), 'eligible'],
  [product({ availability_status: 'low_stock' }), 'eligible'],
  [product({}, 'draft'), 'product_inactive'],
  [product({ id: 'other' }), 'variant_missing'],
  [product({ status: 'inactive' }), 'variant_inactive'],
  [product({ price_minor: -1 }), 'variant_price_invalid'],
  [product({ currency: ' ' }), 'variant_currency_missing'],
  [product({ availability_status: 'out_of_stock' }), 'variant_unavailable'],
])('media eligibility %#: %s', (given, reason) => {
  expect(getMediaEligibility(given, 'v')).toMatchObject({ reason, eligible: reason === 'eligible' })
})
