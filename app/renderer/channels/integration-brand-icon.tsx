import { Plug } from 'lucide-react'
import { cn } from '@/foundation/ui/cn'
import { resolveIntegrationBrand } from './integration-brands'

interface IntegrationBrandIconProps {
  slug: string | null | undefined
  className?: string
  /**
   * Hides the icon from screen readers, for use beside a text that says the same. Otherwise `title` is its accessible
   * name.
   */
  decorative?: boolean
  title?: string
}

/** The logo of a platform or app, or a plug if it has none. */
export function IntegrationBrandIcon({ slug, className, decorative = true, title }: IntegrationBrandIconProps) {
  const { label, src } = resolveIntegrationBrand(slug)
  const name = title ?? label
  const frame = cn(
    'inline-flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-md border border-border',
    !src && 'bg-muted text-muted-foreground',
    className,
  )
  const picture = src ? (
    <img src={src} alt="" loading="lazy" className="size-full object-contain" />
  ) : (
    <Plug aria-hidden className="size-1/2" />
  )
  if (decorative) {
    return (
      <span aria-hidden className={frame}>
        {picture}
      </span>
    )
  }
  return (
    <span role="img" aria-label={name} title={name} className={frame}>
      {picture}
    </span>
  )
}
