import { Image, Pencil, Star, Trash2 } from 'lucide-react'
import { useId } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DescribedBy } from '@/foundation/ui/described-by'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import type { Product, ProductMedia } from '../product'
import { describeMediaTarget } from './media-target'

interface MediaCardProps {
  product: Product
  photo: ProductMedia
  isBusy: boolean
  onEdit: () => void
  onDelete: () => void
}

/** Describes a photo in words, because the catalogue's API doesn't return the image itself. */
export function MediaCard({ product, photo, isBusy, onEdit, onDelete }: MediaCardProps) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const nameId = useId()
  const { id, role, scope_kind, alt_text, delivery_policy, status } = photo
  const isPrimary = role === 'primary'
  const isSendable = delivery_policy === 'external_allowed'
  return (
    <li
      ref={passFocusToNextRow}
      className={cn(
        'flex min-w-0 flex-col overflow-hidden rounded-lg border border-border bg-background',
        isPrimary && 'border-success-border outline-1 outline-success-border',
      )}
    >
      <div className="relative flex h-28 flex-col items-center justify-center gap-1.5 bg-muted px-3 pt-6 text-muted-foreground">
        <Badge variant={isPrimary ? 'success' : 'secondary'} className="absolute top-2 left-2">
          {isPrimary && <Star className="fill-current" />}
          {t(`media.roles.${role}`)}
        </Badge>
        <Badge variant="outline" className="absolute top-2 right-2 bg-surface">
          {t(`media.scopes.${scope_kind}`)}
        </Badge>
        <Image aria-hidden className="size-6" />
        <span id={nameId} title={alt_text} className="max-w-full truncate text-xs">
          {alt_text || `Image #${id.slice(0, 6)}`}
        </span>
      </div>
      <div className="flex flex-1 flex-col gap-1.5 p-3 text-sm">
        <p className="wrap-anywhere">
          <span className="text-muted-foreground">{t('media.chooseTarget')}:</span>{' '}
          {describeMediaTarget(product, photo) ?? t('media.scope.product')}
        </p>
        {alt_text && <p className="wrap-anywhere line-clamp-2 text-muted-foreground text-xs">"{alt_text}"</p>}
        <div className="flex flex-wrap gap-1">
          <Badge variant={isSendable ? 'info' : 'secondary'}>
            {t(isSendable ? 'media.sendable' : 'media.internal')}
          </Badge>
          {status === 'inactive' && <Badge variant="warning">{t('status.inactive')}</Badge>}
        </div>
        {canWrite && (
          <div className="mt-auto flex gap-1 pt-1">
            <DescribedBy id={nameId}>
              {' '}
              <Button
                type="button"
                variant="outline"
                size="sm"
                disabled={isBusy}
                title={t('media.edit')}
                onClick={onEdit}
              >
                <Pencil />
                {t('actions.edit')}
              </Button>
              <Button
                type="button"
                variant="ghost"
                size="sm"
                disabled={isBusy}
                onClick={onDelete}
                className="text-danger"
              >
                <Trash2 />
                {t('media.delete')}
              </Button>
            </DescribedBy>
          </div>
        )}
      </div>
    </li>
  )
}
