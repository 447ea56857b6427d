import { Check, Ellipsis, Image, Package, Pencil, TriangleAlert } from 'lucide-react'
import { type Texts, useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { cn } from '@/foundation/ui/cn'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { TableActions, TableCell, TableRow } from '@/foundation/ui/table'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/foundation/ui/tooltip'
import type { VirtualRowProps } from '@/foundation/ui/virtual-table'
import { type Product, sellableVariants } from '../product'
import {
  aggregateAvailability,
  availabilityTone,
  formatAmountRange,
  formatPriceRange,
  productStatusTone,
} from '../product-facts'
import { ReadinessIssues } from '../readiness-issues'
import { categoryOf } from './filter-products'

/** Longer price ranges get a smaller font. They contain prices of a billion đồng or more. */
const MAX_PRICE_LENGTH = 30

interface ProductListRowProps {
  row: VirtualRowProps
  product: Product
  isOpen: boolean
  isSelected: boolean
  onSelect: (isSelected: boolean) => void
  onOpen: () => void
  onCategory: (category: string) => void
  /** Opens the menu of further actions at the button. */
  onMenu: (button: HTMLElement) => void
}

/** In milliseconds. */
const TIP_DELAY = 200

/** Calling `useTexts` in each cell would take longer than rendering the cell. */
interface CellProps {
  t: Texts<'product-catalog'>['t']
}

export function ProductListRow(props: ProductListRowProps) {
  const { row, product, isOpen, isSelected, onSelect, onOpen, onCategory, onMenu } = props
  const { t } = useTexts('product-catalog')
  const { name, sku, brand, status, media, attributes, retail_details = {} } = product
  const availability = aggregateAvailability(product)
  const category = categoryOf(product)
  const prices = formatPriceRange(product.variants)
  return (
    <TableRow
      {...row}
      selected={isOpen}
      className="not-stacked:h-[53px] not-stacked:[&>td]:px-1.5 not-stacked:[&>td]:py-1"
    >
      <TableCell>
        <Checkbox
          className="flex"
          aria-label={t('bulk.selectProduct', { name })}
          checked={isSelected}
          onCheckedChange={onSelect}
        />
      </TableCell>
      <TableCell>
        <PhotoButton t={t} name={name} count={media.length} onOpen={onOpen} />
      </TableCell>
      <TableCell>
        <code title={sku} className="block w-fit max-w-full truncate rounded-sm bg-muted px-1.5 py-0.5 text-xs">
          {sku}
        </code>
      </TableCell>
      <TableCell main>
        <button
          type="button"
          title={name}
          onClick={onOpen}
          className="block max-w-full truncate text-left font-medium hover:underline"
        >
          {name}
        </button>
        {brand && <span className="block truncate text-muted-foreground text-xs">{brand}</span>}
      </TableCell>
      <TableCell>
        <Tags tags={retail_details.tags ?? []} />
      </TableCell>
      <TableCell>
        {category ? (
          <button type="button" title={category} onClick={() => onCategory(category)} className="max-w-full">
            <Badge variant="secondary" className="hover:bg-hover">
              <span className="truncate">{category}</span>
            </Badge>
          </button>
        ) : (
          <span className="text-muted-foreground text-xs">{t('table.uncategorized')}</span>
        )}
      </TableCell>
      <TableCell className="truncate">{retail_details.measure_group || attributes.unit || '—'}</TableCell>
      <TableCell title={prices} className="tabular-nums">
        <span className={cn('line-clamp-2', prices.length > MAX_PRICE_LENGTH && 'text-xs')}>
          {prices || t('table.noPrice')}
        </span>
      </TableCell>
      <TableCell>
        <VariantCount t={t} variants={product.variants} />
      </TableCell>
      <TableCell>
        <Badge variant={availabilityTone(availability)}>{t(`availability.${availability}`)}</Badge>
      </TableCell>
      <TableCell>
        <StatusBadge status={productStatusTone(status)} label={t(`status.${status}`)} />
      </TableCell>
      <TableCell>
        <Readiness t={t} product={product} />
      </TableCell>
      <TableActions>
        <Button
          type="button"
          variant="ghost"
          size="icon"
          // Skipped by the Tab key, because a click on the name does the same.
          tabIndex={-1}
          title={t('table.viewEdit')}
          aria-label={t('table.viewEdit')}
          onClick={onOpen}
          className="stacked:hidden"
        >
          <Pencil />
        </Button>
        <Button
          type="button"
          variant="ghost"
          size="icon"
          aria-haspopup="menu"
          aria-label={t('table.moreActions')}
          onClick={({ currentTarget }) => onMenu(currentTarget)}
        >
          <Ellipsis />
        </Button>
      </TableActions>
    </TableRow>
  )
}

function PhotoButton({ t, name, count, onOpen }: CellProps & { name: string; count: number; onOpen: () => void }) {
  const label = count > 0 ? t('table.photoCount', { count }) : t('table.noImage')
  return (
    <Tooltip>
      <TooltipTrigger
        type="button"
        tabIndex={-1}
        aria-label={`${name}: ${label}`}
        delay={TIP_DELAY}
        onClick={onOpen}
        className="relative flex size-9 items-center justify-center rounded-md border border-border bg-muted text-muted-foreground hover:text-foreground"
      >
        {count > 0 ? <Image className="size-4" /> : <Package className="size-4" />}
        {count > 1 && (
          <span className="absolute -right-1 -bottom-1 min-w-4 rounded-full bg-foreground px-1 text-[0.625rem] text-background leading-4">
            {count}
          </span>
        )}
      </TooltipTrigger>
      <TooltipContent>{label}</TooltipContent>
    </Tooltip>
  )
}

/** The first two tags, and the number of the others. */
function Tags({ tags }: { tags: string[] }) {
  const [first, second, ...others] = tags
  if (!first) return '—'
  return (
    <span title={tags.join(', ')} className="flex flex-col items-start gap-0.5">
      <Tag>{first}</Tag>
      {second && (
        <span className="flex max-w-full gap-1">
          <Tag>{second}</Tag>
          {others.length > 0 && <Badge variant="outline">+{others.length}</Badge>}
        </span>
      )}
    </span>
  )
}

function Tag({ children }: { children: string }) {
  return (
    <Badge variant="outline" className="min-w-0 shrink">
      <span className="truncate">{children}</span>
    </Badge>
  )
}

const MAX_LISTED_VARIANTS = 5

function VariantCount({ t, variants }: CellProps & Pick<Product, 'variants'>) {
  const count = sellableVariants(variants).length
  return (
    <Tooltip>
      <TooltipTrigger delay={TIP_DELAY} render={<Badge variant="secondary" />}>
        {t('list.variants', { count })}
      </TooltipTrigger>
      <TooltipContent>
        <VariantPrices variants={variants} count={count} />
      </TooltipContent>
    </Tooltip>
  )
}

function VariantPrices({ variants, count }: Pick<Product, 'variants'> & { count: number }) {
  const { t } = useTexts('product-catalog')
  return (
    <>
      {t('table.variants')} ({count}):
      <ul>
        {variants.slice(0, MAX_LISTED_VARIANTS).map(({ id, variant_sku, price_minor, currency }) => (
          <li key={id}>
            {variant_sku}
            {price_minor > 0 && ` · ${formatAmountRange([{ amount: price_minor, currency }])}`}
          </li>
        ))}
        {variants.length > MAX_LISTED_VARIANTS && (
          <li>{t('table.moreVariants', { count: variants.length - MAX_LISTED_VARIANTS })}</li>
        )}
      </ul>
    </>
  )
}

function Readiness({ t, product }: CellProps & { product: Product }) {
  const { ready, issues } = product.readiness
  if (ready)
    return (
      <span className="flex items-center gap-1 text-success text-xs">
        <Check aria-hidden className="size-4 shrink-0" />
        {t('table.ready')}
      </span>
    )
  return (
    <Tooltip>
      <TooltipTrigger delay={TIP_DELAY} render={<span />} className="flex items-center gap-1 text-warning text-xs">
        <TriangleAlert aria-hidden className="size-4 shrink-0" />
        <span className="leading-4">{t('table.needsAttention')}</span>
      </TooltipTrigger>
      <TooltipContent>
        {t('readiness.notReady')} ({issues.length}):
        <ReadinessIssues issues={issues} />
      </TooltipContent>
    </Tooltip>
  )
}
